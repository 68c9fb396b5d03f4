import { createApp, h, type Component } from 'vue'
import App from '@/app/App.vue'
import { setPageLoader } from '@/navigation/pageCode'

const EmptyPage: Component = { render: () => h('p') }

/**
 * Mounts the real app. The keys of `pages` are paths. All other pages are empty. Call this once per file, because the
 * tests of a file share the app. To run only a composable, use `runInPage`.
 */
export function mountApp(pages: Record<string, Component> = {}) {
  setPageLoader(async (path) => ({ default: pages[path] ?? EmptyPage }))
  createApp(App).mount(document.body.appendChild(document.createElement('div')))
}
