import type { Component } from 'vue'

const built = import.meta.glob<{ default: Component }>(['../pages/**/*.vue', '!../pages/**/components/**'])

/** Pages come on demand, found by their route; one that isn't built yet has no loader. */
export const pageLoader = (path: string) => built[`../${path}.vue`]

/** The bundler asks for each style sheet only once: those that didn't come are asked for again here. */
export async function reviveStyles() {
  const lost = [...document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')].filter(({ sheet }) => !sheet)
  await Promise.all(lost.map((link) => new Promise((onload, onerror) => {
    link.replaceWith(Object.assign(link.cloneNode(), { onload, onerror }))
  })))
}
