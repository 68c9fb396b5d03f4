/**
 * The views of the live web app, as HTML. `roomPage.script.js` inserts them and handles taps on their buttons:
 * `data-action` names an action, and `data-room` contains the id of the room to open. If that is empty, the list of all
 * rooms opens.
 */

import { buildLink } from '../../src/navigation/route'
import type { User } from '../core/users'
import { html, createMessageButton } from '../core/webPage'
import type { Database } from '../core/database'
import { formatYuan } from '../database/payment/orders'
import { getProduct, getLowestPriceCents } from '../database/shop/products'
import { getUserGoodsOrders } from '../database/shop/orders'
import { findHandoutOrder } from './handoutOrders'
import { getLiveAddresses } from './addresses'
import { canEnter, getRooms, type Room } from './rooms'
import { issueToken } from './tokens'

/** What the views need to know about the request and the user who has sent it. */
interface ViewContext {
  db: Database
  /** The origin at which the live web app reaches this server. */
  origin: string
  user: User
  traceId: string
  /** `A` if the user comes from the Android app, and `I` for the iOS app. The app's shop gets this value back. */
  sourceType: string
}

const getCoverPath = ({ topic }: Room) => `/static/cover/${topic}-1.png`
const getStatusText = ({ videoUrl }: Room) => (videoUrl ? '直播中' : '即将开始')

export const renderRoomList = ({ db, user }: ViewContext) =>
  html`<header class="card">
      <h1>全部直播</h1>
      <p class="note">${user.nickName}，欢迎回来</p>
    </header>
    ${getRooms(db).map((room) => {
      const restriction = canEnter(room, user.userId) ? '' : ' · 仅限受邀学员'
      return html`<article class="card">
        <div class="row">
          <img src="${getCoverPath(room)}" alt="" />
          <div class="grow">
            <h2>${room.title}</h2>
            <p class="note">${room.host} · ${getStatusText(room)}${restriction}</p>
          </div>
          <button data-room="${room.id}">进入</button>
        </div>
      </article>`
    })}`

export const renderInvitation = ({ user }: ViewContext) =>
  html`<section class="card">
    <h1>观看资格确认</h1>
    <p>${user.nickName}，你收到一场专场直播的邀请。确认后即可观看。</p>
    <button data-action="confirmInvitation">确认参加</button>
  </section>`

export const renderRoom = (context: ViewContext, room: Room) =>
  html`${renderPlayer(room)}
    <header class="card">
      <h1>${room.title}</h1>
      <p class="note">${room.host} · ${getStatusText(room)}</p>
      <p>${context.user.nickName}，欢迎来到直播间</p>
    </header>
    ${renderHandout(context, room)} ${renderShop(context, room)}`

function renderPlayer(room: Room) {
  const coverPath = getCoverPath(room)
  if (!room.videoUrl) return html`<img src="${coverPath}" alt="" />`
  return html`<video src="${room.videoUrl}" poster="${coverPath}" autoplay muted loop playsinline controls></video>`
}

function renderHandout({ db, user }: ViewContext, room: Room) {
  const { title, priceCents } = room.handout
  const isPaid = findHandoutOrder(db, user.userId, room)?.state === 'paid'
  return html`<section class="card">
    <div class="row">
      <div class="grow">
        <h2>${title}</h2>
        <p class="price">${isPaid ? '已解锁' : `¥${formatYuan(priceCents)}`}</p>
      </div>
      ${isPaid ? '' : html`<button data-action="payForHandout">解锁讲义</button>`}
    </div>
  </section>`
}

/** Renders the products that the room recommends, and buttons that lead to the user's orders in the app's shop. */
function renderShop(context: ViewContext, room: Room) {
  const { db, user } = context
  const handOffFields = issueHandOffFields(context, room)
  const products = room.productIds.map((id) => getProduct(db, id))
  // Only orders that began in a live room have a `liveTraceId`. The newest order comes first.
  const latestLiveOrder = getUserGoodsOrders(db, user.userId).find(({ details }) => details.liveTraceId)
  const latestOrderButton = latestLiveOrder
    ? createShopButton('最近一单', { ...handOffFields, action: 'orderDetail', orderId: latestLiveOrder.id }, 'quiet')
    : ''
  return html`<section class="card">
    ${products.map(
      (product) =>
        html`<div class="row">
          <img src="${product.pictures[0]}" alt="" />
          <p class="grow">
            ${product.name}<br /><span class="price">¥${formatYuan(getLowestPriceCents(product))}</span>
          </p>
          ${createShopButton('去购买', { ...handOffFields, action: 'goodsDetail', goodsId: product.id })}
        </div>`,
    )}
    <div class="buttons">
      ${createShopButton('我的订单', { ...handOffFields, action: 'orderList' }, 'quiet')} ${latestOrderButton}
      <button class="quiet" data-room="">全部直播</button>
    </div>
  </section>`
}

/**
 * Returns what the app's shop needs to know about the room from which the user comes, under the names that it expects.
 * This includes a new token, with which the app reports an order to the live service.
 */
function issueHandOffFields({ db, origin, user, traceId, sourceType }: ViewContext, room: Room) {
  // This is a route of the app and not a web address, so the user stays in the app.
  const roomRoute = `/pages/live/entry?liveId=${room.id}`
  const { token, expiresAt } = issueToken(db, 'handOff', user.userId, traceId)
  // The app only accepts the origin at which it reaches the live service itself. The live web app may use another one.
  const serviceOrigin = getLiveAddresses(db).serviceOrigin ?? origin
  return {
    traceId,
    sourceType,
    source: 'velmora',
    // The app requires both addresses, but `returnUrl` only matters if it is a web address.
    returnUrl: roomRoute,
    reentryUrl: roomRoute,
    liveId: room.id,
    thirdUserId: user.userId,
    liveTitle: room.title,
    coverUrl: getCoverPath(room), // The app loads such a path from its picture host.
    liveApiBase: `${serviceOrigin}/live-api`,
    handoffToken: token,
    handoffExpireAt: expiresAt,
  }
}

/** Creates a button that opens the app's shop. The app reads the fields from the query of the route. */
function createShopButton(label: string, fields: Record<string, string | number>, style?: 'quiet') {
  const url = buildLink('pages/live/trade/TradeBridge', fields)
  return createMessageButton(label, { type: 'openAppRoute', url }, style)
}
