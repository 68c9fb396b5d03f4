import { createApp, defineComponent, h, type Component } from 'vue'
import App from '@/app/App.vue'
// `App.vue` loads this component on demand, possibly after the end of the test. This import loads it in advance.
import '@/app/PhonePrompt.vue'
import { relaunch, topPage, type Params } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { setPageLoader } from '@/navigation/pageCode'
import { setHasPhone, startSession } from '@/store/session'

interface PageOptions {
  /** Any path of the app works, because the real page isn't loaded. */
  path?: string
  query?: Params
  /** What the page shows. By default, it is empty. */
  component?: Component
}

/** All tests of a file share one app, which is mounted here. */
const appElement = document.createElement('div')

/**
 * Logs in a user who has a phone number, opens an empty page in the real app, runs `setup` in its setup function, and
 * returns the result. All other pages are closed. Use this to test composables that need a page.
 *
 * To test only what a component shows, use `renderOnPage`.
 */
export async function runInPage<T>(
  setup: () => T,
  { path = 'pages/home/courseDetail/CourseDetail', query = {}, component }: PageOptions = {},
): Promise<T> {
  let result: T
  const page = defineComponent(() => {
    result = setup()
    return () => h(component ?? 'div')
  })
  setPageLoader(async (route) => (route === path ? { default: page } : undefined))
  startSession({ token: 't', userinfo: { userId: 1 } })
  setHasPhone(true)
  if (!appElement.isConnected) {
    document.body.append(appElement)
    createApp(App).mount(appElement)
  }
  // Resolves after the page has run its setup.
  await relaunch(path, query)
  return result!
}

/** Simulates that the user returns to the top page. Most pages then load their data again. */
export function returnToPage() {
  void emitPageEvent(topPage.value!, 'show', undefined)
}
