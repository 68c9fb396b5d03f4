import { defineAsyncComponent, h, type Component, type FunctionalComponent } from 'vue'

const ContentOnly: FunctionalComponent = (_, { slots }) => h('div', slots.default?.())

/**
 * `PullToRefresh`, loaded on first use. If its code can't be loaded, the content still shows, but can't be pulled down.
 */
export const AsyncPullToRefresh = defineAsyncComponent<Component>(() =>
  import('./PullToRefresh.vue').catch(() => ContentOnly),
)
