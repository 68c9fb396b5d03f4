import { randomUUID } from 'node:crypto'
import { LEVEL, standingOf } from '../world/account/standing'
import { personOf, readers } from '../world/circle/people'
import { family } from '../core/family'
import { memberById, members } from '../core/members'
import { html, webPage } from '../core/webPage'
import { slice, type World } from '../core/world'
import { everyOrder, yuan } from '../world/payment/orders'

/** The parent coaches' own web site, and the tickets by which the app lets them in. */

const TICKET_SECONDS = 60
const tickets = slice(() => new Map<string, { userId: number; until: number }>())

const STATES = { unpaid: '待付款', paid: '已成交', closed: '已关闭' }
const ENQUIRIES = ['儿童睡眠实战班', '终身会员', 'Zarvic驾照实战班']

/** The orders that came through the coach's links, then those who have only asked so far. */
function leadsOf(world: World, coachId: number) {
  const ordered = everyOrder(world)
    .filter(({ promoteId }) => promoteId === coachId)
    .sort((a, b) => b.created - a.created)
    .map(({ userId, title, price, state }) => [
      personOf(world, userId).nickName,
      `${title} ¥${yuan(price)}`,
      STATES[state],
    ])
  return [...ordered, ...ENQUIRIES.map((title, i) => [readers[i].nickName, `咨询：${title}`, '待跟进'])]
}

const bodyOf = (request: Request): Promise<Record<string, string> | null> => request.json().catch(() => null)
const refusal = (status: number, msg: string) => Response.json({ code: status, msg }, { status })

// The ticket stands behind the "#", which never reaches a server: the page hands it in itself.
const SCRIPT = `
  const ticket = new URLSearchParams(location.hash.split('?')[1]).get('ticket')
  const say = (text) => (document.querySelector('[role=status]').textContent = text)
  fetch('session', { method: 'POST', body: JSON.stringify({ ticket }) })
    .then((answer) => answer.json())
    .then(({ msg, coach, leads }) => {
      if (!leads) return say(msg)
      say(coach + '，你有 ' + leads.length + ' 条线索')
      for (const lead of leads) {
        const row = document.querySelector('template').content.cloneNode(true)
        row.querySelectorAll('h2, p, span').forEach((cell, i) => (cell.textContent = lead[i]))
        document.body.append(row)
      }
    })
    .catch(() => say('网络异常，请返回后重试'))`

export default family({
  '/live-api/api/v1/app/parent-coach/session/velmora-ticket': {
    raw: async (request, { world }) => {
      const token = (await bodyOf(request))?.velmoraToken ?? ''
      const member = memberById(world, members(world).tokens.get(token))
      if (!member || member.leaving) return refusal(401, '登录已过期，请重新登录')
      const { userId, telephone } = member
      if (!telephone || standingOf(world, userId).level !== LEVEL.PARENT_COACH) return refusal(403, '您还不是家长教练')
      const ticket = randomUUID()
      tickets(world).set(ticket, { userId, until: world.now() + TICKET_SECONDS * 1000 })
      return Response.json({ code: 0, data: { ticket, expiresIn: TICKET_SECONDS } })
    },
  },

  '/parent-coach/': webPage(() => ({
    title: '订单线索',
    script: SCRIPT,
    body: html`<header class="card">
        <h1>我的订单线索</h1>
        <p class="note" role="status">正在登录…</p>
      </header>
      <template>
        <article class="card">
          <div class="row">
            <div class="grow">
              <h2></h2>
              <p class="note"></p>
            </div>
            <span class="price"></span>
          </div>
        </article>
      </template>`,
  })),

  '/parent-coach/session': {
    raw: async (request, { world }) => {
      const ticket = (await bodyOf(request))?.ticket ?? ''
      const issued = tickets(world).get(ticket)
      tickets(world).delete(ticket)
      if (!issued || issued.until < world.now()) return refusal(401, '登录票据已失效，请返回后重新进入')
      return Response.json({ coach: personOf(world, issued.userId).nickName, leads: leadsOf(world, issued.userId) })
    },
  },
})
