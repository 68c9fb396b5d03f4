import { createApp, defineComponent, h, type Component } from 'vue'
import App from '@/app/App.vue'
import '@/app/PhonePrompt.vue' // the shell fetches it when it speaks, which may be after the test's end
import { relaunch, type Params } from '@/navigation'
import { setPageLoader } from '@/navigation/stack'
import { setBindTel, startSession } from '@/store/session'

const box = document.createElement('div')

/** Opens a page of the real shell that runs `setup`, for a member with a bound phone; answers what it made. */
export async function onPage<T>(
  setup: () => T,
  {
    path = 'pages/home/courseDetail/CourseDetail',
    query = {} as Params,
    view = undefined as Component | undefined,
  } = {},
): Promise<T> {
  let made: T
  const page = defineComponent(() => {
    made = setup()
    return () => (view ? h(view) : h('div'))
  })
  setPageLoader((route) => (route === path ? async () => ({ default: page }) : undefined))
  startSession({ token: 't', userinfo: { userId: 1 } })
  setBindTel(true)
  if (!box.isConnected) {
    document.body.append(box)
    createApp(App).mount(box)
  }
  await relaunch(path, query)
  return made!
}
