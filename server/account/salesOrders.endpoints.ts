import { randomUUID } from 'node:crypto'
import { LEVEL, standingOf } from '../database/account/standing'
import { getPerson, readers } from '../database/circle/people'
import { defineEndpoints } from '../core/endpoints'
import { findUser, users } from '../core/users'
import { html, webPage } from '../core/webPage'
import { defineTable, type Database } from '../core/database'
import { getAllOrders, formatYuan } from '../database/payment/orders'

/** The website on which parent coaches see their sales orders, and the tickets with which the app logs them in there. */

const TICKET_LIFETIME_SECONDS = 60
const tickets = defineTable(() => new Map<string, { userId: number; expiresAt: number }>())

const STATE_TEXTS = { unpaid: '待付款', paid: '已成交', closed: '已关闭' }
/** What people have asked about without ordering it yet. */
const ENQUIRIES = ['儿童睡眠实战班', '终身会员', 'Zarvic驾照实战班']

/** The orders of the people whom the coach has referred, and then the enquiries. Each row has a name, a text and a state. */
function getLeads(db: Database, coachId: number) {
  const orders = getAllOrders(db)
    .filter(({ promoteId }) => promoteId === coachId)
    .sort((a, b) => b.createdAt - a.createdAt)
    .map(({ userId, title, price, state }) => [
      getPerson(db, userId).nickName,
      `${title} ¥${formatYuan(price)}`,
      STATE_TEXTS[state],
    ])
  return [...orders, ...ENQUIRIES.map((title, i) => [readers[i].nickName, `咨询：${title}`, '待跟进'])]
}

const parseBody = (request: Request): Promise<Record<string, string> | null> => request.json().catch(() => null)
const createErrorResponse = (status: number, msg: string) => Response.json({ code: status, msg }, { status })

// Browsers don't send the part of an address after the "#", where the ticket is. So the page's script sends it.
const SCRIPT = `
  const ticket = new URLSearchParams(location.hash.split('?')[1]).get('ticket')
  const showStatus = (text) => (document.querySelector('[role=status]').textContent = text)
  fetch('session', { method: 'POST', body: JSON.stringify({ ticket }) })
    .then((response) => response.json())
    .then(({ msg, coach, leads }) => {
      if (!leads) return showStatus(msg)
      showStatus(coach + '，你有 ' + leads.length + ' 条线索')
      for (const lead of leads) {
        const row = document.querySelector('template').content.cloneNode(true)
        row.querySelectorAll('h2, p, span').forEach((cell, i) => (cell.textContent = lead[i]))
        document.body.append(row)
      }
    })
    .catch(() => showStatus('网络异常，请返回后重试'))`

export default defineEndpoints({
  '/live-api/api/v1/app/parent-coach/session/velmora-ticket': {
    raw: async (request, { db }) => {
      const token = (await parseBody(request))?.velmoraToken ?? ''
      const user = findUser(db, users(db).tokens.get(token))
      if (!user || user.deletion) return createErrorResponse(401, '登录已过期，请重新登录')
      const { userId, telephone } = user
      if (!telephone || standingOf(db, userId).level !== LEVEL.PARENT_COACH)
        return createErrorResponse(403, '您还不是家长教练')
      const ticket = randomUUID()
      tickets(db).set(ticket, { userId, expiresAt: db.now() + TICKET_LIFETIME_SECONDS * 1000 })
      return Response.json({ code: 0, data: { ticket, expiresIn: TICKET_LIFETIME_SECONDS } })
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
    raw: async (request, { db }) => {
      const ticket = (await parseBody(request))?.ticket ?? ''
      const issuedTicket = tickets(db).get(ticket)
      tickets(db).delete(ticket)
      if (!issuedTicket || issuedTicket.expiresAt < db.now())
        return createErrorResponse(401, '登录票据已失效，请返回后重新进入')
      return Response.json({
        coach: getPerson(db, issuedTicket.userId).nickName,
        leads: getLeads(db, issuedTicket.userId),
      })
    },
  },
})
