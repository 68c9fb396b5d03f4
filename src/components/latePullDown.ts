import { defineAsyncComponent, h, type Component, type FunctionalComponent } from 'vue'

const Plain: FunctionalComponent = (_, { slots }) => h('div', slots.default?.())

/** `PullDown`, fetched when it is first needed. Where its code doesn't come, the content shows all the same, and can't be pulled. */
export const LatePullDown = defineAsyncComponent<Component>(() => import('./PullDown.vue').catch(() => Plain))
