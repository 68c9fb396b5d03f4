import { randomUUID } from 'node:crypto'
import { USER_LEVEL } from '../../src/apis/records/account'
import { defineTable, type Database } from '../core/database'
import { defineEndpoints } from '../core/endpoints'
import { findUser, getUsers } from '../core/users'
import { html, createPageHandler } from '../core/webPage'
import { getLevel } from '../database/account/roles'
import { getPerson, readers } from '../database/circle/people'
import { formatYuan, getOrders } from '../database/payment/orders'

/**
 * A website on which parent coaches see the orders of the people whom they have referred. The app requests a ticket,
 * and opens the website with it. The website exchanges the ticket for the orders. So the website never receives the
 * app's login token.
 */

const TICKET_LIFETIME_SECONDS = 60
const getTickets = defineTable(() => new Map<string, { userId: number; expiresAt: number }>())

/** An order, or a question about an offer that could become an order. The page shows the three texts. */
type Lead = [name: string, description: string, status: string]

const ORDER_STATUS_TEXTS = { unpaid: '待付款', paid: '已成交', closed: '已关闭' }
const REQUESTED_OFFERS = ['儿童睡眠实战班', '终身会员', 'Zarvic驾照实战班']

function getLeads(db: Database, coachId: number): Lead[] {
  const orders = getOrders(db)
    .filter(({ promoteId }) => promoteId === coachId)
    .sort((a, b) => b.createdAt - a.createdAt)
  const orderLeads = orders.map(({ userId, title, price, state }): Lead => [
    getPerson(db, userId).nickName,
    `${title} ¥${formatYuan(price)}`,
    ORDER_STATUS_TEXTS[state],
  ])
  const questions = REQUESTED_OFFERS.map((offer, index): Lead => [readers[index].nickName, `咨询：${offer}`, '待跟进'])
  return [...orderLeads, ...questions]
}

/** The ticket is in the part of the address after the "#". Browsers don't send this part, so the page's script does. */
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

/** Returns `null` if the body isn't JSON. */
const parseBody = (request: Request): Promise<Record<string, string> | null> => request.json().catch(() => null)
const createErrorResponse = (status: number, msg: string) => Response.json({ code: status, msg }, { status })

export default defineEndpoints({
  /** The app requests a ticket. */
  '/live-api/api/v1/app/parent-coach/session/velmora-ticket': {
    raw: async (request, { db }) => {
      const token = (await parseBody(request))?.velmoraToken ?? ''
      const user = findUser(db, getUsers(db).tokens.get(token))
      if (!user || user.deletion) return createErrorResponse(401, '登录已过期，请重新登录')
      const { userId, telephone } = user
      const isParentCoach = getLevel(db, userId) === USER_LEVEL.PARENT_COACH
      if (!telephone || !isParentCoach) return createErrorResponse(403, '您还不是家长教练')
      const ticket = randomUUID()
      getTickets(db).set(ticket, { userId, expiresAt: db.now() + TICKET_LIFETIME_SECONDS * 1000 })
      return Response.json({ code: 0, data: { ticket, expiresIn: TICKET_LIFETIME_SECONDS } })
    },
  },

  /** The page of the website. */
  '/parent-coach/': createPageHandler(() => ({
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

  /** The website exchanges the ticket, which is valid only once, for the orders. */
  '/parent-coach/session': {
    raw: async (request, { db }) => {
      const ticketId = (await parseBody(request))?.ticket ?? ''
      const ticket = getTickets(db).get(ticketId)
      getTickets(db).delete(ticketId)
      if (!ticket || ticket.expiresAt < db.now()) return createErrorResponse(401, '登录票据已失效，请返回后重新进入')
      return Response.json({
        coach: getPerson(db, ticket.userId).nickName,
        leads: getLeads(db, ticket.userId),
      })
    },
  },
})
