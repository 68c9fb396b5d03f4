import { html, type WebPage } from '../core/webPage'

/**
 * The script of the live web app. It logs in, loads views from the service as HTML, and exchanges messages with the app
 * (see docs/web-pages.md). Browsers don't send the part of an address after the "#" to the server, so the script reads
 * the entry's parameters there itself.
 */
const SCRIPT = `
  const entry = Object.fromEntries(new URLSearchParams(location.hash.split('?')[1]))
  const status = document.querySelector('[role=status]')
  let accessToken
  let currentView = {}

  function showStatus(text) {
    status.textContent = text
    status.style.display = text ? '' : 'none'
  }
  const runAndShowError = (action) => action().catch((error) => showStatus(error.message))

  const pendingRequests = new Map()
  const requestFromApp = (type, payload) =>
    new Promise((resolve) => {
      const requestId = type + Math.random()
      pendingRequests.set(requestId, resolve)
      app.send({ type, requestId, payload })
    })
  for (const name of ['Token', 'Payment', 'Share'])
    window['__velmoraLive' + name + 'Callback'] = (requestId, reply) => pendingRequests.get(requestId)?.(reply)

  async function requestFromService(name, fields) {
    const request = { method: 'POST', headers: { authorization: 'Bearer ' + accessToken }, body: JSON.stringify(fields) }
    const response = await fetch('/live-api/web/' + name, request).then((response) => response.json(), () => ({}))
    if (response.code !== 0) throw new Error(response.msg || '网络异常，请稍后重试')
    return response.data
  }

  async function showView(fields) {
    currentView = await requestFromService('view', { sourceType: entry.sourceType, ...fields })
    document.querySelector('main').replaceChildren(document.createRange().createContextualFragment(currentView.html))
    showStatus('')
  }

  /** By the attribute data-do of a button. */
  const actions = {
    confirm: async () => showView(await requestFromService('confirm', entry)),
    async pay() {
      const { liveId } = currentView
      const reply = await requestFromApp('requestLivePayment', await requestFromService('pay', { liveId }))
      if (!reply.ok) return showStatus(reply.message)
      // The service learns of the payment a moment later than the app.
      const isUnpaid = () => document.querySelector('[data-do=pay]')
      for (let attempts = 0; attempts < 20 && isUnpaid(); attempts++) {
        showStatus('支付结果确认中')
        await new Promise((resolve) => setTimeout(resolve, 700))
        await showView({ liveId })
      }
      showStatus(isUnpaid() ? '支付结果确认中' : '支付成功')
    },
  }
  addEventListener('click', ({ target: { dataset } }) => {
    if (dataset.do) runAndShowError(actions[dataset.do])
    else if ('room' in dataset) runAndShowError(() => showView({ liveId: dataset.room }))
  })

  window.__velmoraLiveNavigationShare = async () => {
    const reply = await requestFromApp('requestLiveShare', currentView.share)
    showStatus(reply.ok ? '已分享' : reply.message)
  }

  runAndShowError(async () => {
    const { velmoraAuthCode, traceId, liveId, entryTarget } = entry
    const credentials = velmoraAuthCode
      ? { velmoraAuthCode }
      : { velmoraToken: (await requestFromApp('requestVelmoraToken')).token }
    accessToken = await requestFromService('session', { ...credentials, traceId })
    await showView({ liveId, entryTarget })
  })`

export const roomPage: WebPage = {
  title: '直播间',
  script: SCRIPT,
  body: html`<p class="card" role="status" style="position: sticky; top: 8px; z-index: 1">正在进入直播间…</p>
    <main style="display: grid; gap: 12px"></main>`,
}
