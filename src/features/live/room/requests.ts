/**
 * A live room is a web page of another site. It can send the app two requests: to pay with WeChat, and to share a link
 * in WeChat. Everything that the room sends is checked first. After an error, both functions resolve with a reply that
 * contains a message for the user.
 */

import { sendUnsigned } from '@/apis/unsigned'
import { toRecord, toText } from '@/components/web/messages'
import { config } from '@/config'
import { payWithWechat, type WechatOrder } from '@/platform/payment'
import { resultOrFallback } from '@/platform/returnWithoutResult'
import { canShareToWechat, shareTo, type LinkCard } from '@/platform/share'
import { normalizeBaseUrl } from '@/utils/origins'

type Reply = { ok: true; result?: object } | { ok: false; message: string }

/** An error with a message for the user. */
class LiveRequestError extends Error {}

interface PaymentSession {
  accessToken: string
  orderNo: string
  paymentNo: string
}

const NOT_PAID = '微信支付未完成'
/** Matches a URL with HTTPS, or with plain HTTP on the developer's own machine. */
const SECURE_ADDRESS = /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1)(:\d+)?(\/|$))/i
/** Matches the names of query parameters that contain login data. First remove "-" and "_" from the name. */
const CREDENTIAL_PARAM = /^(accesstoken|authorization|velmoraauthcode|velmoratoken|entryticket|refreshtoken|token)$/i

/**
 * Pays an order of the live room with WeChat, after the live service has confirmed the payment session. `isRoomOnTop`
 * is called right before WeChat opens. If the user has left the room by then, nothing is paid.
 */
export async function payForRoom(payload: unknown, isRoomOnTop: () => boolean): Promise<Reply> {
  try {
    const { session, orderInfo } = normalizeLiveAppPaymentRequest(payload)
    await validatePaymentSession(session)
    if (!isRoomOnTop()) return { ok: false, message: NOT_PAID }
    // WeChat may never send a result. Without the fallback, the user could not start another payment then.
    const state = await resultOrFallback(payWithWechat(orderInfo), 'unknown')
    if (state === 'paid') return { ok: true, result: { state } }
    return { ok: false, message: state === 'unknown' ? '支付结果确认中，请稍后查看订单' : NOT_PAID }
  } catch (error) {
    return toErrorReply(error, NOT_PAID)
  }
}

export async function shareLiveRoom(payload: unknown): Promise<Reply> {
  try {
    const card = buildLiveWechatFriendShareOptions(payload)
    const isWechatInstalled = await canShareToWechat().catch(() => {
      throw new LiveRequestError('微信分享服务不可用')
    })
    if (!isWechatInstalled) throw new LiveRequestError('请先安装微信')
    await shareTo('chat', card)
    return { ok: true }
  } catch (error) {
    return toErrorReply(error, '微信分享未完成')
  }
}

function toErrorReply(error: unknown, defaultMessage: string): Reply {
  if (error instanceof LiveRequestError) return { ok: false, message: error.message }
  // The phone's own functions have their message in `errMsg`.
  return { ok: false, message: toText(toRecord(error)?.errMsg) || defaultMessage }
}

/** Reads the session and the order from what the room has sent. Throws if anything is missing. */
function normalizeLiveAppPaymentRequest(payload: unknown): { session: PaymentSession; orderInfo: WechatOrder } {
  const request = toRecord(payload)
  const session = toRecord(request?.session) ?? {}
  const order = toRecord(request?.orderInfo) ?? {}
  return {
    session: requireAllFields(
      {
        accessToken: asTrimmedText(session.accessToken),
        orderNo: asTrimmedText(session.orderNo),
        paymentNo: asTrimmedText(session.paymentNo),
      },
      '直播支付会话缺失：',
    ),
    orderInfo: requireAllFields(
      {
        appid: toText(order.appid),
        partnerid: toText(order.partnerid),
        prepayid: toText(order.prepayid),
        // WeChat expects this value in every order, so the room may omit it.
        package: toText(order.package) || 'Sign=WXPay',
        noncestr: toText(order.noncestr),
        timestamp: toText(order.timestamp),
        sign: toText(order.sign),
      },
      '微信 App 支付参数缺失：',
    ),
  }
}

/** Returns the fields if none of them is empty. Otherwise throws an error that names the empty ones. */
function requireAllFields<T extends object>(fields: T, messagePrefix: string): T {
  const missingNames = Object.entries(fields)
    .filter(([, value]) => !value)
    .map(([name]) => name)
  if (missingNames.length) throw new LiveRequestError(messagePrefix + missingNames.join(','))
  return fields
}

const asTrimmedText = (value: unknown) => toText(value).trim()

/** Throws if the live service doesn't confirm that the payment session is valid. */
async function validatePaymentSession({ accessToken, orderNo, paymentNo }: PaymentSession) {
  // Only the live service itself can confirm a payment. So unlike for other requests, there is no fallback to
  // `config.API`.
  const serviceUrl = normalizeBaseUrl(config.liveApi)
  if (!SECURE_ADDRESS.test(serviceUrl)) throw new LiveRequestError('直播支付校验地址未安全配置')
  const orderUrl = `${serviceUrl}/api/v1/app/commerce/orders/${encodeURIComponent(orderNo)}`
  const sessionUrl = `${orderUrl}/payment/bridge-session?paymentNo=${encodeURIComponent(paymentNo)}`
  const request = sendUnsigned<{ valid: boolean }>(sessionUrl, { bearerToken: accessToken })
  const { status, body } = await request.catch(() => {
    throw new LiveRequestError('直播支付会话校验失败，请稍后重试')
  })
  // For this endpoint, only the code 0 means success, and not 200.
  const isValid = status === 200 && body.code === 0 && body.data?.valid
  if (!isValid) throw new LiveRequestError('直播支付会话已失效，请重新发起支付')
}

/** Reads the link from what the room has sent. Throws if the title is missing or an address isn't safe to share. */
function buildLiveWechatFriendShareOptions(payload: unknown): LinkCard {
  const request = toRecord(payload) ?? {}
  const title = asTrimmedText(request.title)
  const desc = asTrimmedText(request.desc)
  const link = asTrimmedText(request.link)
  const imgUrl = asTrimmedText(request.imgUrl)
  if (!title || !isSafeToShare(link)) throw new LiveRequestError('直播分享链接无效')
  if (imgUrl && !isSafeToShare(imgUrl)) throw new LiveRequestError('直播分享封面无效')
  // Without a description, the card in WeChat shows the title twice.
  return { title, summary: desc || title, href: link, imageUrl: imgUrl }
}

/** Whether an address uses HTTPS and contains no login data. Everybody who receives the link could use such data. */
function isSafeToShare(address: string): boolean {
  try {
    const { protocol, username, password, searchParams, hash } = new URL(address)
    // Some web apps have their route behind the "#", as in "#/room?token=1". That route has a query of its own.
    const hashQuery = /\?.*/.exec(hash)?.[0]
    const paramNames = [...searchParams.keys(), ...new URLSearchParams(hashQuery).keys()]
    const hasCredentialParam = paramNames.some((name) => CREDENTIAL_PARAM.test(name.replace(/[-_]/g, '')))
    return protocol === 'https:' && !username && !password && !hasCredentialParam
  } catch {
    return false
  }
}
