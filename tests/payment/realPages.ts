/** For tests that look at real pages of the app, while a fake server responds as the test says. */

import { beforeEach, vi } from 'vitest'
import { createApp, defineComponent, type Component } from 'vue'
import App from '@/app/App.vue'
import { relaunch } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { payingPages } from '@/services/purchase/payingPages'
import { letAppReact } from './waits'

export const HOME_PAGE = 'pages/index/Index'

/** Use this in `server.responses`: the server responds with an HTTP status such as 500, and without content. */
export class HttpFailure {
  constructor(readonly status: number) {}
}

export const server = {
  /**
   * The data of the responses by path, or a promise of the data if the test delays it. All other requests get `null`.
   */
  responses: {} as Record<string, unknown>,
  requests: [] as Array<{ path: string; fields: Record<string, string> }>,
}
/** The endpoint that tells whether an order is paid: "SUCCESS" or "NOTPAY". */
export const PAYMENT_QUERY_PATH = '/orderPayQuery'
/** Returns the fields of all requests to this path. */
export const getSentFields = (path: string) =>
  server.requests.filter((request) => request.path === path).map(({ fields }) => fields)

async function respond(url: string, { body }: { body: string }): Promise<Response> {
  const path = new URL(url).pathname
  server.requests.push({ path, fields: Object.fromEntries(new URLSearchParams(body)) })
  const data = await server.responses[path]
  if (data instanceof HttpFailure) return new Response('', { status: data.status })
  return new Response(JSON.stringify({ code: 0, msg: '', data: data ?? null }))
}

/**
 * Mounts the app with these pages. All other pages are empty. Each test starts on the home page, with empty storage and
 * a fake clock. Call this once per file.
 */
export function setUpApp(pages: Record<string, Component>) {
  const EmptyPage = defineComponent(() => () => null)
  setPageLoader(async (path) => ({ default: pages[path] ?? EmptyPage }))
  createApp(App).mount(document.body.appendChild(document.createElement('div')))

  beforeEach(async () => {
    vi.useFakeTimers()
    vi.stubGlobal('fetch', vi.fn(respond))
    localStorage.clear()
    payingPages.clear()
    feedback.toast = undefined
    feedback.dialogs.length = 0
    server.responses = {}
    server.requests = []
    await relaunch(HOME_PAGE)
  })
}

export function storeAll(records: Record<string, unknown>) {
  for (const [key, value] of Object.entries(records)) storage.set(key, value)
}

/** Covered pages stay in the document, with the class "off". */
const getTopPage = () => document.querySelector('.frame:not(.off)')!
/** The title of the page's result, such as "支付成功". */
export const getResultTitle = () => getTopPage().querySelector('main h2')?.textContent
/** The buttons below the result. */
export const getButtonTexts = () =>
  [...getTopPage().querySelectorAll('main footer button')].map((button) => button.textContent)

/** Taps a button on any page or in a dialog. Nothing happens if it is disabled. */
export async function tapButton(text: string) {
  const buttons = [...document.querySelectorAll('button')].filter((button) => button.textContent === text)
  if (buttons.length === 0) throw new Error(`There is no button "${text}".`)
  buttons.find((button) => !button.disabled)?.click()
  await letAppReact()
}
