import type { User } from '../core/users'
import { html, createSendButton } from '../core/webPage'
import type { Database } from '../core/database'
import { formatYuan } from '../database/payment/orders'
import { getGoods, getLowestPriceCents } from '../database/shop/goods'
import { getGoodsOrders } from '../database/shop/orders'
import { canEnter, findHandoutOrder, getRooms, type Room } from './rooms'
import { issuePass, getLiveService } from './service'

/**
 * The views of the live web app, as HTML. The script in `roomPage.ts` inserts them and handles their `data-`
 * attributes.
 */

/** The user who sees a view, and how they have come to the live web app. */
interface Visit {
  db: Database
  origin: string
  user: User
  traceId: string
  sourceType: string
}

const getCoverPath = ({ topic }: Room) => `/static/cover/${topic}-1.png`
const getStatusText = ({ videoUrl }: Room) => (videoUrl ? '直播中' : '即将开始')

export const renderRoomList = ({ db, user }: Visit) =>
  html`<header class="card">
      <h1>全部直播</h1>
      <p class="note">${user.nickName}，欢迎回来</p>
    </header>
    ${getRooms(db).map(
      (room) =>
        html`<article class="card">
          <div class="row">
            <img src="${getCoverPath(room)}" alt="" />
            <div class="grow">
              <h2>${room.title}</h2>
              <p class="note">
                ${room.host} · ${getStatusText(room)}${!canEnter(room, user.userId) && ' · 仅限受邀学员'}
              </p>
            </div>
            <button data-room="${room.id}">进入</button>
          </div>
        </article>`,
    )}`

export const renderInvitation = ({ user }: Visit) =>
  html`<section class="card">
    <h1>观看资格确认</h1>
    <p>${user.nickName}，你收到一场专场直播的邀请。确认后即可观看。</p>
    <button data-do="confirm">确认参加</button>
  </section>`

export function renderRoom(visit: Visit, room: Room) {
  const { db, user } = visit
  const createShopButton = prepareShopButtons(visit, room)
  const isHandoutPaid = findHandoutOrder(db, user.userId, room)?.state === 'paid'
  const latestOrder = getGoodsOrders(db, user.userId).find(({ details }) => details.liveTraceId)
  const goods = room.goodsIds.map((id) => getGoods(db, id))
  return html`${
      room.videoUrl
        ? html`<video
            src="${room.videoUrl}"
            poster="${getCoverPath(room)}"
            autoplay
            muted
            loop
            playsinline
            controls
          ></video>`
        : html`<img src="${getCoverPath(room)}" alt="" />`
    }
    <header class="card">
      <h1>${room.title}</h1>
      <p class="note">${room.host} · ${getStatusText(room)}</p>
      <p>${user.nickName}，欢迎来到直播间</p>
    </header>
    <section class="card">
      <div class="row">
        <div class="grow">
          <h2>${room.handout.title}</h2>
          <p class="price">${isHandoutPaid ? '已解锁' : `¥${formatYuan(room.handout.price)}`}</p>
        </div>
        ${!isHandoutPaid && html`<button data-do="pay">解锁讲义</button>`}
      </div>
    </section>
    <section class="card">
      ${goods.map(
        (product) =>
          html`<div class="row">
            <img src="${product.pictures[0]}" alt="" />
            <p class="grow">
              ${product.name}<br /><span class="price">¥${formatYuan(getLowestPriceCents(product))}</span>
            </p>
            ${createShopButton('去购买', { action: 'goodsDetail', goodsId: String(product.id) })}
          </div>`,
      )}
      <div class="buttons">
        ${createShopButton('我的订单', { action: 'orderList' }, 'quiet')}
        ${latestOrder && createShopButton('最近一单', { action: 'orderDetail', orderId: String(latestOrder.id) }, 'quiet')}
        <button class="quiet" data-room="">全部直播</button>
      </div>
    </section>`
}

/**
 * Returns a function that creates buttons to the app's shop. The way back to the room is a route of the app, and not a
 * web address, so the user stays in the app.
 */
function prepareShopButtons({ db, origin, user, traceId, sourceType }: Visit, room: Room) {
  const reentryRoute = `/pages/live/entry?liveId=${room.id}`
  const { code, expiresAt } = issuePass(db, 'handOff', user.userId, traceId)
  const handOffFields = {
    traceId,
    sourceType,
    source: 'velmora',
    returnUrl: reentryRoute,
    reentryUrl: reentryRoute,
    liveId: String(room.id),
    thirdUserId: String(user.userId),
    liveTitle: room.title,
    coverUrl: getCoverPath(room),
    liveApiBase: `${getLiveService(db).origin ?? origin}/live-api`,
    handoffToken: code,
    handoffExpireAt: String(expiresAt),
  }
  return (label: string, actionFields: Record<string, string>, style?: 'quiet') => {
    const params = Object.entries({ ...handOffFields, ...actionFields })
    const query = params.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')
    return createSendButton(label, { type: 'openAppRoute', url: `/pages/live/trade/TradeBridge?${query}` }, style)
  }
}
