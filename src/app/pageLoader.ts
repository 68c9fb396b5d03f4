import type { Component } from 'vue'

const built = import.meta.glob<{ default: Component }>(['../pages/**/*.vue', '!../pages/**/components/**'])

/** Pages come on demand, found by their route; one that isn't built yet has no loader. */
export const pageLoader = (path: string) => built[`../${path}.vue`]
