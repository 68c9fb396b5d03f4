/** A live room is a web page of another site. Viewers can pay its orders in the app, with WeChat. */

import { sendUnsigned } from '@/apis/unsigned'
import { toRecord, toText } from '@/components/web/messages'
import { config } from '@/config'
import { payWithWechat, type WechatOrder } from '@/platform/payment'
import { resultOrFallback } from '@/platform/returnWithoutResult'
import { isSecureAddress } from '@/services/live/sites'
import { normalizeBaseUrl } from '@/utils/origins'
import { LiveRequestError, toErrorReply, toTrimmedText, type Reply } from './reply'

interface PaymentSession {
  accessToken: string
  orderNo: string
  paymentNo: string
}

const NOT_PAID = '微信支付未完成'
const RESULT_UNKNOWN = '支付结果确认中，请稍后查看订单'

/**
 * Pays an order of the live room with WeChat, after the live service has confirmed the payment session. `isRoomOnTop`
 * is called right before WeChat opens. If the user has left the room by then, nothing is paid.
 */
export async function payRoomOrder(payload: unknown, isRoomOnTop: () => boolean): Promise<Reply> {
  try {
    const { session, orderInfo } = normalizeLiveAppPaymentRequest(payload)
    await validatePaymentSession(session)
    if (!isRoomOnTop()) return { ok: false, message: NOT_PAID }
    // WeChat may never send a result. Without the fallback, the user could not start another payment then.
    const state = await resultOrFallback(payWithWechat(orderInfo), 'unknown')
    if (state === 'paid') return { ok: true, result: { state } }
    return { ok: false, message: state === 'unknown' ? RESULT_UNKNOWN : NOT_PAID }
  } catch (error) {
    return toErrorReply(error, NOT_PAID)
  }
}

/** Reads the session and the order from what the room has sent. Throws if anything is missing. */
function normalizeLiveAppPaymentRequest(payload: unknown): { session: PaymentSession; orderInfo: WechatOrder } {
  const request = toRecord(payload)
  const session = toRecord(request?.session) ?? {}
  const order = toRecord(request?.orderInfo) ?? {}
  return {
    session: requireAllFields(
      {
        accessToken: toTrimmedText(session.accessToken),
        orderNo: toTrimmedText(session.orderNo),
        paymentNo: toTrimmedText(session.paymentNo),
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

/** Throws if the live service doesn't confirm that the payment session is valid. */
async function validatePaymentSession({ accessToken, orderNo, paymentNo }: PaymentSession) {
  // Only the live service itself can confirm a payment. So unlike for other requests, there is no fallback to
  // `config.API`.
  const orderUrl = `${normalizeBaseUrl(config.liveApi)}/api/v1/app/commerce/orders/${encodeURIComponent(orderNo)}`
  if (!isSecureAddress(orderUrl)) throw new LiveRequestError('直播支付校验地址未安全配置')
  const sessionUrl = `${orderUrl}/payment/bridge-session?paymentNo=${encodeURIComponent(paymentNo)}`
  const request = sendUnsigned<{ valid: boolean }>(sessionUrl, { bearerToken: accessToken })
  const { status, body } = await request.catch(() => {
    throw new LiveRequestError('直播支付会话校验失败，请稍后重试')
  })
  // Besides the HTTP status 200, the response needs the code 0. Other endpoints also use the code 200 for success.
  const isValid = status === 200 && body.code === 0 && body.data?.valid
  if (!isValid) throw new LiveRequestError('直播支付会话已失效，请重新发起支付')
}
