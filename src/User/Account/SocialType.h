/*
 * Tells accounts apart by sign-in; User sends the name as text.
 */
#pragma once

enum class SocialType { ANONYMOUS, APPLE, CHANNEL };
