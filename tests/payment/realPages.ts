import { beforeEach, vi } from 'vitest'
import { createApp, defineComponent, type Component } from 'vue'
import App from '@/app/App.vue'
import { relaunch } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { payingPages } from '@/services/purchase/payingPages'
import { advanceTime } from '../support/clock'

/** For tests that look at real pages of the app, while a fake server responds as the test says. */

export const HOME_PAGE = 'pages/index/Index'

/** A server error, as a response without content. */
export class HttpError {
  constructor(readonly status: number) {}
}

export const server = {
  /** The data of the responses by path, or promises of such data. All other requests get `null`. */
  responses: {} as Record<string, unknown>,
  requests: [] as Array<{ path: string; fields: Record<string, string> }>,
}
export const getRequests = (path: string) =>
  server.requests.filter((request) => request.path === path).map(({ fields }) => fields)

async function respond(url: string, { body }: { body: string }): Promise<Response> {
  const path = new URL(url).pathname
  const data = await server.responses[path]
  server.requests.push({ path, fields: Object.fromEntries(new URLSearchParams(body)) })
  if (data instanceof HttpError) return new Response('', { status: data.status })
  return new Response(JSON.stringify({ code: 0, msg: '', data: data ?? null }))
}

/** Call this once per file. Each test starts on the home page, with empty storage and a fake clock. */
export function usePages(pages: Record<string, Component>) {
  const EmptyPage = defineComponent(() => () => null)
  setPageLoader(async (path) => ({ default: pages[path] ?? EmptyPage }))
  createApp(App).mount(document.body.appendChild(document.createElement('div')))

  beforeEach(async () => {
    vi.useFakeTimers()
    vi.stubGlobal('fetch', vi.fn(respond))
    localStorage.clear()
    payingPages.clear()
    feedback.toast = undefined
    server.responses = {}
    server.requests = []
    await relaunch(HOME_PAGE)
  })
}

export function storeAll(records: Record<string, unknown>) {
  for (const [key, value] of Object.entries(records)) storage.set(key, value)
}

/** Waits for what the app does right after a tap or a response. */
export const letPageReact = () => advanceTime(20)

const getPageOnTop = () => document.querySelector('.frame:not(.off)')!
/** The title of the page's result, such as "支付成功". */
export const getResultTitle = () => getPageOnTop().querySelector('main h2')?.textContent
/** The buttons below the result. */
export const getButtonTexts = () =>
  [...getPageOnTop().querySelectorAll('main footer button')].map((button) => button.textContent)

export async function tapButton(text: string) {
  const buttons = [...document.querySelectorAll('button')]
  buttons.find((button) => button.textContent === text && !button.disabled)?.click()
  await letPageReact()
}
