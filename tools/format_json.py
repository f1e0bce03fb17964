"""One look for every JSON file: what fits is one line of up to 120 columns, the rest is opened. Within an opened list
or object the author decides which members share a line. Comments stay where they are."""
import re

WIDTH = 120
TOKEN = re.compile(r'\s*?(?P<lines>\n\s*)?(?:(?P<comment>//[^\n]*|/\*.*?\*/)|'
                   r'(?P<scalar>"(?:[^"\\]|\\.)*"|[^\s{}\[\],:"/]+)|(?P<mark>[{}\[\],:]))', re.DOTALL)


class Item:
    """A value with its key, if it has one, and with the comments around it."""

    def __init__(self, above, breaks, blank):
        self.above, self.breaks, self.blank = above, breaks, blank
        self.key, self.text, self.items, self.beside, self.below = "", "", None, "", []

    def line(self):
        """The whole item on one line, or None where a comment is in the way."""
        if self.items is None:
            return self.key + self.text
        parts = [item.line() if not item.above and not item.beside else None for item in self.items]
        if self.below or None in parts:
            return None
        return self.key + self.text[0] + ", ".join(parts) + self.text[1]


class Reader:
    def __init__(self, text):
        self.tokens, self.places = [], []
        place = 0
        self.text = text.rstrip()
        while place < len(self.text):
            token = TOKEN.match(self.text, place)
            if not token:
                raise self.problem(place, "no JSON")
            self.tokens.append((token.lastgroup, token[token.lastgroup], (token["lines"] or "").count("\n")))
            self.places.append(token.start(token.lastgroup))
            place = token.end()
        self.places.append(place)
        self.next = 0

    def problem(self, place, what):
        return ValueError(f"line {self.text.count(chr(10), 0, place) + 1}: {what}")

    def peek(self):
        return self.tokens[self.next] if self.next < len(self.tokens) else ("end", "", 0)

    def take(self, *wanted):
        """The next token. `wanted` names the marks that may stand here, and "scalar" if one may."""
        kind, text, _ = self.peek()
        if wanted and (text if kind == "mark" else kind) not in wanted:
            raise self.problem(self.places[self.next], f"{text or 'the end'} instead of {' or '.join(wanted)}")
        self.next += 1
        return self.tokens[self.next - 1]

    def comments(self, beside=None):
        """Those on lines of their own. One that follows something on its line is put `beside` it."""
        above = []
        while self.peek()[0] == "comment":
            _, text, lines = self.take()
            if beside and not lines and not above:
                beside.beside = f"{beside.beside} {text}".strip()
            else:
                above.append((text, lines > 1))
        return above

    def item(self, above, is_member):
        _, _, lines = self.peek()
        item = Item(above, lines > 0 or bool(above), lines > 1)
        if is_member:
            item.key = self.take("scalar")[1] + ": "
            self.take(":")
        _, text, _ = self.take("scalar", "{", "[")
        if text not in "{[":
            item.text = text
            return item
        item.text, item.items = {"{": "{}", "[": "[]"}[text], []
        above = self.comments()
        while self.peek()[1] != item.text[1]:
            item.items.append(self.item(above, text == "{"))
            above = self.comments(item.items[-1])
            if self.peek()[1] != item.text[1]:
                self.take(",")
                above += self.comments(item.items[-1])
        item.below = above
        self.take()
        return item


def opened(item, indent):
    """The lines of an item that needs more than one."""
    lines, pad = [item.key + item.text[0]], " " * (indent + 2)
    for index, each in enumerate(item.items):
        comma = "," if index + 1 < len(item.items) else ""
        is_first = len(lines) == 1
        for text, blank in each.above:
            lines += ([""] if blank and not is_first else []) + [pad + text]
        if each.blank and not each.above and len(lines) > 1:
            lines.append("")
        whole = each.line()
        after = comma + (" " + each.beside if each.beside else "")
        if whole is None or (each.items and indent + 2 + len(whole) + len(comma) > WIDTH):
            body = opened(each, indent + 2)
            lines += [pad + body[0], *body[1:-1], body[-1] + after]
        elif (index and not each.breaks and isinstance(lines[-1], Shared)
              and len(lines[-1]) + 1 + len(whole) + len(comma) <= WIDTH):
            lines[-1] = Shared(f"{lines[-1]} {whole}{after}")
        else:
            lines.append(Shared(pad + whole + after))
        if each.beside:
            lines[-1] = str(lines[-1])
    lines += [pad + text for text, _ in item.below]
    return [*lines, " " * indent + item.text[1]]


class Shared(str):
    """A line that may take further members."""


def formatted(text):
    reader = Reader(text)
    above = reader.comments()
    root = reader.item([], False)
    below = reader.comments()
    if reader.peek()[0] != "end":
        raise ValueError("something follows the end")
    body = opened(root, 0) if root.items else [root.line()]
    return "\n".join([text for text, _ in above] + body + [text for text, _ in below]) + "\n"
