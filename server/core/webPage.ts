/**
 * Small web pages that the app shows in its web view, in place of the platform's real ones. They exchange messages with
 * the app as docs/web-pages.md describes.
 */

import { escapeHtml } from '../../src/utils/html'
import { ApiError, type Call, type RawHandler } from './endpoints'

/** HTML that is safe to insert into a page. Only the function `html` creates it, which escapes all values. */
class Html {
  constructor(readonly text: string) {}
}

export interface WebPage {
  title: string
  /** Can use the CSS classes below: `card`, `row`, `grow`, `note`, `price` and `buttons`. */
  body: Html
  /**
   * JavaScript of the page. It can call `app.send(message)` and read `app.data`. Don't insert values here: pass them as
   * `data`.
   */
  script?: string
  data?: unknown
  /** The HTTP status. By default, this is 200. */
  status?: number
}

const STYLE = `
  * { box-sizing: border-box; margin: 0 }
  body {
    display: grid; gap: 12px; padding: 14px; background: #f6f7f9; color: #2b2f33;
    font: 15px/1.6 system-ui, 'PingFang SC', 'Noto Sans CJK SC', sans-serif;
  }
  h1 { font-size: 20px }
  h2 { font-size: 16px }
  a { color: #109dc9; text-decoration: none }
  img, video { display: block; max-width: 100%; border-radius: 10px }
  .card { display: grid; gap: 10px; padding: 16px; border-radius: 12px; background: #fff }
  .row { display: flex; align-items: center; gap: 12px }
  .row img { width: 72px; height: 72px; object-fit: cover }
  .grow { flex: 1; min-width: 0 }
  .note { color: #8f959b; font-size: 13px }
  .price { color: #f0592b; font-weight: 600 }
  .buttons { display: grid; grid-template-columns: repeat(auto-fit, minmax(130px, 1fr)); gap: 10px }
  button {
    min-height: 44px; padding: 0 18px; border: 0; border-radius: 22px;
    background: #109dc9; color: #fff; font: inherit; cursor: pointer;
  }
  button.quiet { background: #e7f5fa; color: #0d86ab }
  button:active { opacity: .8 }
  button:disabled { background: #c9d4da }`

/**
 * Runs in every page before the page's own script. It sends the page's title to the app, and the message of a button
 * when the user taps it. The app can call the page's global functions whose names start with `__velmora`.
 */
const BRIDGE_SCRIPT = `
  const app = {
    data: JSON.parse(document.body.dataset.pageData),
    send: (data) => parent.postMessage({ data }, '*'),
  }
  const sendTitle = () => parent.postMessage({ title: document.title }, '*')
  new MutationObserver(sendTitle).observe(document.querySelector('title'), { childList: true })
  sendTitle()
  addEventListener('click', ({ target }) => {
    const button = target.closest('[data-send]')
    if (button) app.send(JSON.parse(button.dataset.send))
  })
  addEventListener('message', ({ source, data }) => {
    if (source === parent && /^__velmora/.test(data?.call)) window[data.call]?.(...data.args)
  })`

/**
 * Creates a handler that responds with a web page. `call.fields` contains the URL's query, and the user is the one
 * whose login token is in the query. If `createPage` throws an `ApiError`, as `throwRejection` does, the response is a
 * page with the error's message.
 *
 *     '/campaign/*': createPageHandler(({ requireUser }) => ({ title: '活动', body: html`<h1>你好，${requireUser().nickName}</h1>` }))
 */
export const createPageHandler = (createPage: (call: Call) => WebPage): RawHandler => ({
  raw(_request, call) {
    try {
      return createResponse(createPage(call))
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      return createResponse({
        title: '无法打开',
        status: 403,
        body: html`<p class="card" role="alert">${error.msg}</p>`,
      })
    }
  },
})

/** Escapes all inserted values, except those that `html` has created. Joins lists. Omits missing values and `false`. */
export function html(parts: TemplateStringsArray, ...values: unknown[]): Html {
  let text = parts[0]
  for (const [index, value] of values.entries()) text += toHtmlText(value) + parts[index + 1]
  return new Html(text)
}

/** Creates a button that sends a message to the app. `quiet` is for less important buttons. */
export const createMessageButton = (label: string, message: object, style: 'main' | 'quiet' = 'main') =>
  html`<button class="${style}" data-send="${JSON.stringify(message)}">${label}</button>`

/**
 * Opens a page of the app instead of a web page. The request comes from a shared link with the path of the page, which
 * is behind a `#` in the app.
 */
export const redirectToApp = () =>
  new Response(`<!doctype html><script>location.replace('/#' + location.pathname + location.search)</script>`, {
    headers: { 'content-type': 'text/html; charset=utf-8' },
  })

function toHtmlText(value: unknown): string {
  if (value instanceof Html) return value.text
  if (Array.isArray(value)) return value.map(toHtmlText).join('')
  if (value === undefined || value === null || value === false) return ''
  return escapeHtml(String(value))
}

function createResponse({ title, body, script = '', data = null, status = 200 }: WebPage): Response {
  const lines = [
    '<!doctype html><html lang="zh-CN"><meta charset="utf-8">',
    '<meta name="viewport" content="width=device-width, initial-scale=1">',
    `<title>${escapeHtml(title)}</title><style>${STYLE}</style>`,
    `<body data-page-data="${escapeHtml(JSON.stringify(data))}">${body.text}`,
    `<script>${BRIDGE_SCRIPT}</script><script>${script}</script></body></html>`,
  ]
  const headers = { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' }
  return new Response(lines.join('\n'), { status, headers })
}
