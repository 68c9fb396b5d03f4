/**
 * The script of the live web app, which runs in the browser. It logs the user in, shows the views that the live service
 * renders as HTML, and exchanges messages with the app (see docs/web-pages.md). `core/webPage.ts` defines `app`.
 */

// The app appends these parameters behind the "#". Browsers don't send that part of an address to the server.
const entry = Object.fromEntries(new URLSearchParams(location.hash.split('?')[1]))
const statusElement = document.querySelector('[role=status]')
/** The live service expects this token in all requests but the first, which returns it. */
let viewerToken = ''
/** The latest response to a request for a view. `liveId` is missing unless the view is a room. */
let currentView = {}

function showStatus(text) {
  statusElement.textContent = text
  statusElement.style.display = text ? '' : 'none'
}
const runAndShowError = (action) => action().catch((error) => showStatus(error.message))

// Requests to the app. To reply, the app calls one of the global functions.

const pendingRequests = new Map()
const resolveRequest = (requestId, reply) => pendingRequests.get(requestId)?.(reply)
window.__velmoraLiveTokenCallback = resolveRequest
window.__velmoraLivePaymentCallback = resolveRequest
window.__velmoraLiveShareCallback = resolveRequest

const callApp = (type, payload) =>
  new Promise((resolve) => {
    const requestId = type + Math.random()
    pendingRequests.set(requestId, resolve)
    app.send({ type, requestId, payload })
  })

// Requests to the live service.

async function callService(name, fields) {
  const request = { method: 'POST', headers: { authorization: `Bearer ${viewerToken}` }, body: JSON.stringify(fields) }
  const result = await fetch(`/live-api/web/${name}`, request)
    .then((response) => response.json())
    .catch(() => ({}))
  if (result.code !== 0) throw new Error(result.msg || '网络异常，请稍后重试')
  return result.data
}

async function showView(fields) {
  currentView = await callService('view', { sourceType: entry.sourceType, ...fields })
  document.querySelector('main').replaceChildren(document.createRange().createContextualFragment(currentView.html))
  showStatus('')
}

const MAX_PAYMENT_CHECKS = 20
const PAYMENT_CHECK_INTERVAL_MS = 700

/** Reloads the room until its handout is paid. The live service learns of the payment a moment later than the app. */
async function waitForPayment(liveId) {
  // The room only has this button until the handout is paid.
  const isUnpaid = () => document.querySelector('[data-action=payForHandout]') !== null
  for (let checks = 0; checks < MAX_PAYMENT_CHECKS && isUnpaid(); checks++) {
    showStatus('支付结果确认中')
    await new Promise((resolve) => setTimeout(resolve, PAYMENT_CHECK_INTERVAL_MS))
    const hasLeftRoom = currentView.liveId !== liveId
    if (hasLeftRoom) return
    await showView({ liveId })
  }
  showStatus(isUnpaid() ? '支付结果确认中' : '支付成功')
}

/** What buttons with the attribute `data-action` do. */
const actions = {
  async confirmInvitation() {
    const { liveId } = await callService('confirm', entry)
    await showView({ liveId })
  },
  async payForHandout() {
    const { liveId } = currentView
    const payment = await callService('pay', { liveId })
    const reply = await callApp('requestLivePayment', payment)
    if (reply.ok) await waitForPayment(liveId)
    else showStatus(reply.message)
  },
}

addEventListener('click', ({ target }) => {
  const button = target.closest('[data-action], [data-room]')
  if (!button) return
  const { action, room } = button.dataset
  // If `room` is empty, the service returns the list of all rooms.
  runAndShowError(action ? actions[action] : () => showView({ liveId: room }))
})

/** The app calls this when the user taps the share button in its title bar. */
window.__velmoraLiveNavigationShare = async () => {
  const reply = await callApp('requestLiveShare', currentView.share)
  showStatus(reply.ok ? '已分享' : reply.message)
}

async function enterLiveApp() {
  const { velmoraAuthCode, traceId, liveId, entryTarget } = entry
  if (velmoraAuthCode) {
    viewerToken = await callService('session', { velmoraAuthCode })
  } else {
    const { token } = await callApp('requestVelmoraToken')
    viewerToken = await callService('session', { velmoraToken: token, traceId })
  }
  await showView({ liveId, entryTarget })
}
runAndShowError(enterLiveApp)
