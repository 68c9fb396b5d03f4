import { areas, first } from 'virtual:pages'
import type { Component } from 'vue'

/** Pages come on demand, found by their route; one that isn't built has no code. */
export const pageLoader = (path: string) => async (): Promise<{ default: Component } | undefined> => {
  const file = `/src/${path}.vue`
  const area = path.split('/')[1]
  const table =
    file in first ? first : (await (Object.keys(areas).includes(area) ? areas[area] : areas.others)()).default
  return table[file]?.()
}
