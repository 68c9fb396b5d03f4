import { html, type WebPage } from '../core/webPage'

// The entry's parameters stand behind the "#", which never reaches a server: the page hands them in itself.
const SCRIPT = `
  const entry = Object.fromEntries(new URLSearchParams(location.hash.split('?')[1]))
  const status = document.querySelector('[role=status]')
  let accessToken
  let shown = {}

  function say(text) {
    status.textContent = text
    status.style.display = text ? '' : 'none'
  }
  const attempt = (run) => run().catch((error) => say(error.message))

  const waiting = new Map()
  const askApp = (type, payload) =>
    new Promise((resolve) => {
      const requestId = type + Math.random()
      waiting.set(requestId, resolve)
      app.send({ type, requestId, payload })
    })
  for (const name of ['Token', 'Payment', 'Share'])
    window['__velmoraLive' + name + 'Callback'] = (requestId, reply) => waiting.get(requestId)?.(reply)

  async function askService(name, fields) {
    const request = { method: 'POST', headers: { authorization: 'Bearer ' + accessToken }, body: JSON.stringify(fields) }
    const answer = await fetch('/live-api/web/' + name, request).then((response) => response.json(), () => ({}))
    if (answer.code !== 0) throw new Error(answer.msg || '网络异常，请稍后重试')
    return answer.data
  }

  async function show(view) {
    shown = await askService('view', { sourceType: entry.sourceType, ...view })
    document.querySelector('main').replaceChildren(document.createRange().createContextualFragment(shown.html))
    say('')
  }

  const actions = {
    confirm: async () => show(await askService('confirm', entry)),
    async pay() {
      const { liveId } = shown
      const reply = await askApp('requestLivePayment', await askService('pay', { liveId }))
      if (!reply.ok) return say(reply.message)
      // The service hears of the money a moment after the app.
      const unpaid = () => document.querySelector('[data-do=pay]')
      for (let tries = 0; tries < 20 && unpaid(); tries++) {
        say('支付结果确认中')
        await new Promise((done) => setTimeout(done, 700))
        await show({ liveId })
      }
      say(unpaid() ? '支付结果确认中' : '支付成功')
    },
  }
  addEventListener('click', ({ target: { dataset } }) => {
    if (dataset.do) attempt(actions[dataset.do])
    else if ('room' in dataset) attempt(() => show({ liveId: dataset.room }))
  })

  window.__velmoraLiveNavigationShare = async () => {
    const reply = await askApp('requestLiveShare', shown.share)
    say(reply.ok ? '已分享' : reply.message)
  }

  attempt(async () => {
    const { velmoraAuthCode, traceId, liveId, entryTarget } = entry
    const proof = velmoraAuthCode ? { velmoraAuthCode } : { velmoraToken: (await askApp('requestVelmoraToken')).token }
    accessToken = await askService('session', { ...proof, traceId })
    await show({ liveId, entryTarget })
  })`

export const roomPage: WebPage = {
  title: '直播间',
  script: SCRIPT,
  body: html`<p class="card" role="status" style="position: sticky; top: 8px; z-index: 1">正在进入直播间…</p>
    <main style="display: grid; gap: 12px"></main>`,
}
