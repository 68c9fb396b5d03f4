import type { Member } from '../core/members'
import { html, sendButton } from '../core/webPage'
import type { World } from '../core/world'
import { yuan } from '../world/payment/orders'
import { goodsOf, lowestPrice } from '../world/shop/goods'
import { goodsOrdersOf } from '../world/shop/orders'
import { admits, handoutOrder, rooms, type Room } from './rooms'
import { issuePass, liveService } from './service'

/** What the live web app shows. The service draws it, and the page's script puts it in. */

interface Visit {
  world: World
  origin: string
  member: Member
  traceId: string
  sourceType: string
}

const coverOf = ({ topic }: Room) => `/static/cover/${topic}-1.png`
const stateOf = ({ film }: Room) => (film ? '直播中' : '即将开始')

export const listView = ({ world, member }: Visit) =>
  html`<header class="card">
      <h1>全部直播</h1>
      <p class="note">${member.nickName}，欢迎回来</p>
    </header>
    ${rooms(world).map(
      (room) =>
        html`<article class="card">
          <div class="row">
            <img src="${coverOf(room)}" alt="" />
            <div class="grow">
              <h2>${room.title}</h2>
              <p class="note">${room.host} · ${stateOf(room)}${!admits(room, member.userId) && ' · 仅限受邀学员'}</p>
            </div>
            <button data-room="${room.id}">进入</button>
          </div>
        </article>`,
    )}`

export const noticeView = ({ member }: Visit) =>
  html`<section class="card">
    <h1>观看资格确认</h1>
    <p>${member.nickName}，你收到一场专场直播的邀请。确认后即可观看。</p>
    <button data-do="confirm">确认参加</button>
  </section>`

/** Makes the buttons that lead to the app's shop. Their way back is a route of the app, so a buyer stays inside it. */
function shopButtons({ world, origin, member, traceId, sourceType }: Visit, room: Room) {
  const wayBack = `/pages/live/entry?liveId=${room.id}`
  const { code, until } = issuePass(world, 'handOff', member.userId, traceId)
  const handOff = {
    traceId,
    sourceType,
    source: 'velmora',
    returnUrl: wayBack,
    reentryUrl: wayBack,
    liveId: String(room.id),
    thirdUserId: String(member.userId),
    liveTitle: room.title,
    coverUrl: coverOf(room),
    liveApiBase: `${liveService(world).origin ?? origin}/live-api`,
    handoffToken: code,
    handoffExpireAt: String(until),
  }
  return (label: string, asked: Record<string, string>, look?: 'quiet') => {
    const query = Object.entries({ ...handOff, ...asked }).map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
    return sendButton(label, { type: 'openAppRoute', url: `/pages/live/trade/TradeBridge?${query.join('&')}` }, look)
  }
}

export function roomView(visit: Visit, room: Room) {
  const { world, member } = visit
  const toShop = shopButtons(visit, room)
  const owned = handoutOrder(world, member.userId, room)?.state === 'paid'
  const lastOrder = goodsOrdersOf(world, member.userId).find(({ more }) => more.trace)
  const goods = room.goods.map((id) => goodsOf(world, id))
  return html`${
      room.film
        ? html`<video src="${room.film}" poster="${coverOf(room)}" autoplay muted loop playsinline controls></video>`
        : html`<img src="${coverOf(room)}" alt="" />`
    }
    <header class="card">
      <h1>${room.title}</h1>
      <p class="note">${room.host} · ${stateOf(room)}</p>
      <p>${member.nickName}，欢迎来到直播间</p>
    </header>
    <section class="card">
      <div class="row">
        <div class="grow">
          <h2>${room.handout.title}</h2>
          <p class="price">${owned ? '已解锁' : `¥${yuan(room.handout.price)}`}</p>
        </div>
        ${!owned && html`<button data-do="pay">解锁讲义</button>`}
      </div>
    </section>
    <section class="card">
      ${goods.map(
        (one) =>
          html`<div class="row">
            <img src="${one.pictures[0]}" alt="" />
            <p class="grow">${one.name}<br /><span class="price">¥${yuan(lowestPrice(one))}</span></p>
            ${toShop('去购买', { action: 'goodsDetail', goodsId: String(one.id) })}
          </div>`,
      )}
      <div class="buttons">
        ${toShop('我的订单', { action: 'orderList' }, 'quiet')}
        ${lastOrder && toShop('最近一单', { action: 'orderDetail', orderId: String(lastOrder.id) }, 'quiet')}
        <button class="quiet" data-room="">全部直播</button>
      </div>
    </section>`
}
