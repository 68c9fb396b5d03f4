/** The one world behind all endpoints: made afresh for each server, gone with it. */
export class World {
  private last = 100_000
  /** A fresh id for whatever members make. */
  id = () => ++this.last
  now = () => Date.now()
}

/** A family's share of the world, seeded when somebody first asks for it: `const shop = slice(() => ({ … }))`, then `shop(world)`. */
export function slice<T>(seed: (world: World) => T): (world: World) => T {
  const made = new WeakMap<World, { value: T }>()
  return (world) => {
    let found = made.get(world)
    if (!found) made.set(world, (found = { value: seed(world) }))
    return found.value
  }
}

/**
 * Rows that several subjects bring, so that their reader imports none of them. A subject calls `add` once, in a file of
 * its endpoints; `of` asks them all.
 */
export function feed<T>() {
  const sources: Array<(world: World, userId: number) => T[]> = []
  return {
    add: (source: (typeof sources)[number]) => void sources.push(source),
    of: (world: World, userId: number) => sources.flatMap((source) => source(world, userId)),
  }
}
