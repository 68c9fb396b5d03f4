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

/** Every file of a page is fetched by a link in the document's head, which is of no use once the file is here. */
export function dropPreloadLinks() {
  const drop = ({ target }: Event) => {
    if (target instanceof HTMLLinkElement && target.rel === 'modulepreload') target.remove()
  }
  document.head.addEventListener('load', drop, true)
}
