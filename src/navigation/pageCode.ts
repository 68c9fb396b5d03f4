/** Loads the code of pages, and remembers their components, so that a page that was open before appears immediately. */

import type { Component } from 'vue'

type PageModule = { default: Component }

/** Resolves with `undefined` if the app has no code for this path. */
type PageLoader = (path: string) => Promise<PageModule | undefined>

let pageLoader: PageLoader = async () => undefined
const loadedComponents = new Map<string, Component>()

/**
 * Sets the function that loads pages, because this layer must not import them. `app/main.ts` calls this when the app
 * starts.
 */
export function setPageLoader(newPageLoader: PageLoader) {
  pageLoader = newPageLoader
  loadedComponents.clear()
}

export const getLoadedComponent = (path: string) => loadedComponents.get(path)

/**
 * Loads the component of a page. Resolves with `undefined` if the app has no code for this path. Rejects if the code
 * couldn't be loaded.
 */
export async function loadComponent(path: string): Promise<Component | undefined> {
  const pageModule = await pageLoader(path)
  const component = pageModule?.default
  if (component) loadedComponents.set(path, component)
  return component
}

/** Loads a page's code before the user opens the page. If that fails, the code is loaded when the page opens. */
export function preload(path: string) {
  loadComponent(path).catch(() => undefined)
}
