/** The only page of the website for parent coaches. See `salesOrders.endpoints.ts`. */

import { createPageHandler, html } from '../core/webPage'

/** An order, or a question about an offer that could become an order. */
export interface Lead {
  customerName: string
  description: string
  status: string
}

/**
 * The ticket is in the part of the URL after the "#". Browsers don't send this part to the server, so the script does.
 * The server responds with the coach's name and a list of `Lead`, or with an error message.
 */
const SCRIPT = `
  const ticket = new URLSearchParams(location.hash.split('?')[1]).get('ticket')
  function showStatus(text) {
    document.querySelector('[role=status]').textContent = text
  }
  function showLead(lead) {
    const row = document.querySelector('template').content.cloneNode(true)
    row.querySelector('h2').textContent = lead.customerName
    row.querySelector('p').textContent = lead.description
    row.querySelector('span').textContent = lead.status
    document.body.append(row)
  }
  fetch('session', { method: 'POST', body: JSON.stringify({ ticket }) })
    .then((response) => response.json())
    .then(({ msg, coach, leads }) => {
      if (leads) {
        showStatus(coach + '，你有 ' + leads.length + ' 条线索')
        leads.forEach(showLead)
      } else {
        showStatus(msg)
      }
    })
    .catch(() => showStatus('网络异常，请返回后重试'))`

export const salesOrdersPage = createPageHandler(() => ({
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
}))
