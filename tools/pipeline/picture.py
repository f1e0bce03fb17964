"""What a file of pipeline/sources yields. The fields are explained in docs/pictures.md."""
from dataclasses import dataclass


@dataclass(frozen=True)
class Icon:
    """Pictures of the sets, put together."""
    base: str
    size: float = 96
    tint: str = None
    color: str = None
    badge: str = None
    count: int = 1


@dataclass
class Picture:
    name: str
    svg: str = None
    icon: Icon = None
    group: str = "other"
    density: float = 1.5
    pivot: object = (0.5, 0.5)
    bleed: float = 0
    slice: tuple = (0, 0, 0, 0)
    tiles: bool = False
    trim: bool = False


@dataclass
class Alias:
    name: str
    other: str
