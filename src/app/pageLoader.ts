import { startPages, tableLoaders } from 'virtual:pages'
import type { Component } from 'vue'

/** Loads a page's code. Resolves with `undefined` if the app has no page with this path. */
export async function loadPageCode(path: string): Promise<{ default: Component } | undefined> {
  const file = `/src/${path}.vue`
  if (file in startPages) return startPages[file]()
  const area = path.split('/')[1] // such as "home" in "pages/home/menu/Menu"
  // Small areas share the table `others`.
  const loadTable = Object.keys(tableLoaders).includes(area) ? tableLoaders[area] : tableLoaders.others
  const { default: table } = await loadTable()
  return table[file]?.()
}

/**
 * Removes the preload links, which the build adds to the document for every file of a page, once the file is loaded.
 */
export function removePreloadLinks() {
  const removeLink = ({ target }: Event) => {
    if (target instanceof HTMLLinkElement && target.rel === 'modulepreload') target.remove()
  }
  document.head.addEventListener('load', removeLink, true)
}
