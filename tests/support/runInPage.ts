import { createApp, defineComponent, h, type Component } from 'vue'
import App from '@/app/App.vue'
import '@/app/PhonePrompt.vue' // Otherwise the shell loads this component on demand, possibly after the end of the test.
import { relaunch, type Params } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { setBindTel, startSession } from '@/store/session'

const appElement = document.createElement('div')

interface PageOptions {
  path?: string
  query?: Params
  /** What the page shows. By default, it is empty. */
  component?: Component
}

/**
 * Runs `setup` in the setup of a page, and returns its result. Use this to test composables that need a page. The page is opened
 * in the real app, in place of all other pages. The user 1, who has a phone number, is logged in. To test only what a component
 * shows, use `renderOnPage`.
 */
export async function runInPage<T>(
  setup: () => T,
  { path = 'pages/home/courseDetail/CourseDetail', query = {}, component }: PageOptions = {},
): Promise<T> {
  let result: T
  const page = defineComponent(() => {
    result = setup()
    return () => (component ? h(component) : h('div'))
  })
  setPageLoader(async (route) => (route === path ? { default: page } : undefined))
  startSession({ token: 't', userinfo: { userId: 1 } })
  setBindTel(true)
  if (!appElement.isConnected) {
    document.body.append(appElement)
    createApp(App).mount(appElement)
  }
  await relaunch(path, query)
  return result!
}
