"""As much of the effect files (docs/effects.md) as the build needs to know."""
from pathlib import Path

from pipeline.build import BuildError


def listed(value):
    return value if isinstance(value, list) else [value]


class Effects:
    def __init__(self, build):
        self.own, self.group = {}, {}
        for path in build.files("assets/effects/*.json"):
            for name, effect in build.json(path).get("effects", {}).items():
                self.own[name], self.group[name] = effect, Path(path).stem

    def whole(self, name, seen=()):
        """An effect with what it takes over from the one that it is like."""
        if name not in self.own or name in seen:
            raise BuildError(f'assets/effects: "{name}" is missing or made of itself')
        own = self.own[name]
        base = self.whole(own["like"], (*seen, name)) if "like" in own else {}
        return {**base, **own, "parts": {**base.get("parts", {}), **own.get("parts", {})},
                "layers": base.get("layers", []) + own.get("layers", [])}

    def drawn(self, name, seen=()):
        """(part, its largest size) of each layer."""
        effect = self.whole(name, seen)
        for layer in effect["layers"]:
            if "use" in layer:
                larger = layer.get("scale", 1)
                yield from ((part, size * larger) for part, size in self.drawn(layer["use"], (*seen, name)))
                continue
            for part in listed(layer.get("part", "dot")):
                yield effect["parts"].get(part, part), max(listed(layer.get("size", 32)))

    def largest_parts(self):
        largest = {}
        for name in self.own:
            for part, size in self.drawn(name):
                largest[part] = max(largest.get(part, 0), size)
        return largest
