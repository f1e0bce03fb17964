"""Results kept by content in the user's cache folder, so that every checkout on a machine shares them."""
import ast
import contextlib
import fcntl
import hashlib
import os
import shutil
import time
from pathlib import Path

KEPT_DAYS = 14


def digest(*parts):
    whole = hashlib.sha1()
    for part in parts:
        data = part if isinstance(part, bytes) else repr(part).encode()
        whole.update(b"%d:" % len(data) + data)
    return whole.hexdigest()[:24]


def program(*files):
    """For the key of what these make: changes with what they do, not with their comments and line breaks."""
    return digest(*(ast.dump(ast.parse(file.read_text(encoding="utf-8"))) for file in files))


@contextlib.contextmanager
def locked(path):
    """Holds back other threads and other processes alike."""
    path.parent.mkdir(parents=True, exist_ok=True)
    with open(path, "a") as file:
        fcntl.flock(file, fcntl.LOCK_EX)
        yield


def remove(path):
    if path.is_dir():
        shutil.rmtree(path)
    else:
        path.unlink(missing_ok=True)


class Cache:
    def __init__(self, folder=None):
        self.folder = Path(folder or Path(os.environ.get("XDG_CACHE_HOME") or Path.home() / ".cache") / "brimvale")

    def get(self, kind, key, make):
        """The file or folder that `make(path)` writes. Of all who ask for one key at once, one makes it and the
        others wait; nobody ever sees half of it."""
        entry = self.folder / kind / key
        with locked(entry.with_name(key + ".lock")):
            os.utime(entry.with_name(key + ".lock"))
            if not entry.exists():
                aside = entry.with_name(key + ".part")
                remove(aside)
                make(aside)
                aside.rename(entry)
        return entry

    def prune(self):
        """Forgets what nobody has asked for in a long time."""
        oldest = time.time() - KEPT_DAYS * 86400
        for lock in self.folder.glob("*/*.lock"):
            with contextlib.suppress(FileNotFoundError):
                if lock.stat().st_mtime < oldest:
                    remove(lock.with_suffix(""))
                    lock.unlink()
