import { askUnsigned } from '@/apis/unsigned'
import { recordOf, textOf } from '@/components/web/messages'
import { config } from '@/config'
import { payWithWechat, type WechatOrder } from '@/platform/payment'
import { answerOr } from '@/platform/returnByHand'
import { canShareToWechat, shareTo, type LinkCard } from '@/platform/share'
import { baseOf } from '@/utils/origins'

/** What a live room may ask of the phone: a payment and a share. Both end in a reply, and never fail. */

type Reply = { ok: true; result?: object } | { ok: false; message: string }

/** A failure whose words are meant for the room. */
class Declined extends Error {}
function decline(words: string): never {
  throw new Declined(words)
}
const failure = (error: unknown, usual: string): Reply => ({
  ok: false,
  message: error instanceof Declined ? error.message : textOf(recordOf(error)?.errMsg) || usual,
})

const trimmed = (value: unknown) => textOf(value).trim()

function complete<T extends object>(fields: T, words: string): T {
  const missing = Object.entries(fields).flatMap(([name, value]) => (value ? [] : name))
  return missing.length ? decline(words + missing.join(',')) : fields
}

interface PaymentSession {
  accessToken: string
  orderNo: string
  paymentNo: string
}

function normalizeLiveAppPaymentRequest(payload: unknown): { session: PaymentSession; orderInfo: WechatOrder } {
  const given = recordOf(payload)
  const { accessToken, orderNo, paymentNo } = recordOf(given?.session) ?? {}
  const order = recordOf(given?.orderInfo) ?? {}
  return {
    session: complete(
      { accessToken: trimmed(accessToken), orderNo: trimmed(orderNo), paymentNo: trimmed(paymentNo) },
      '直播支付会话缺失：',
    ),
    orderInfo: complete(
      {
        appid: textOf(order.appid),
        partnerid: textOf(order.partnerid),
        prepayid: textOf(order.prepayid),
        package: textOf(order.package) || 'Sign=WXPay',
        noncestr: textOf(order.noncestr),
        timestamp: textOf(order.timestamp),
        sign: textOf(order.sign),
      },
      '微信 App 支付参数缺失：',
    ),
  }
}

/** Plain HTTP never leaves the developer's own machine. */
const SAFE_SERVICE = /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1)(:\d+)?(\/|$))/i

async function validatePaymentSession({ accessToken, orderNo, paymentNo }: PaymentSession) {
  const base = baseOf(config.liveApi)
  if (!SAFE_SERVICE.test(base)) decline('直播支付校验地址未安全配置')
  const order = `${base}/api/v1/app/commerce/orders/${encodeURIComponent(orderNo)}`
  const { status, body } = await askUnsigned<{ valid: boolean }>(
    `${order}/payment/bridge-session?paymentNo=${encodeURIComponent(paymentNo)}`,
    { bearer: accessToken },
  ).catch(() => decline('直播支付会话校验失败，请稍后重试'))
  if (status !== 200 || body.code !== 0 || !body.data?.valid) decline('直播支付会话已失效，请重新发起支付')
}

const NOT_PAID = '微信支付未完成'

/** Whoever comes back by hand brings no answer from WeChat, and may want to pay again. */
const pay = (order: WechatOrder) => answerOr(payWithWechat(order), 'unknown')

/** WeChat opens only once the live service has vouched for the payment, and only while the room is still `wanted`. */
export async function payForRoom(payload: unknown, wanted: () => boolean): Promise<Reply> {
  try {
    const { session, orderInfo } = normalizeLiveAppPaymentRequest(payload)
    await validatePaymentSession(session)
    const state = wanted() ? await pay(orderInfo) : 'unpaid'
    if (state === 'paid') return { ok: true, result: { state } }
    return { ok: false, message: state === 'unknown' ? '支付结果确认中，请稍后查看订单' : NOT_PAID }
  } catch (error) {
    return failure(error, NOT_PAID)
  }
}

const CREDENTIAL = /^(accesstoken|authorization|velmoraauthcode|velmoratoken|entryticket|refreshtoken|token)$/i

/** What is shared is seen by strangers, so it may hold nothing that logs anybody in. */
function isSafeToShare(address: string): boolean {
  try {
    const { protocol, username, password, searchParams, hash } = new URL(address)
    const keys = [...searchParams.keys(), ...new URLSearchParams(/\?.*/.exec(hash)?.[0]).keys()]
    const tellsSecret = username || password || keys.some((key) => CREDENTIAL.test(key.replace(/[-_]/g, '')))
    return protocol === 'https:' && !tellsSecret
  } catch {
    return false
  }
}

function buildLiveWechatFriendShareOptions(payload: unknown): LinkCard {
  const given = recordOf(payload) ?? {}
  const [title, desc, link, imgUrl] = [given.title, given.desc, given.link, given.imgUrl].map(trimmed)
  if (!title || !isSafeToShare(link)) decline('直播分享链接无效')
  if (imgUrl && !isSafeToShare(imgUrl)) decline('直播分享封面无效')
  return { title, summary: desc || title, href: link, imageUrl: imgUrl }
}

export async function shareLiveRoom(payload: unknown): Promise<Reply> {
  try {
    const card = buildLiveWechatFriendShareOptions(payload)
    if (!(await canShareToWechat().catch(() => decline('微信分享服务不可用')))) decline('请先安装微信')
    await shareTo('chat', card)
    return { ok: true }
  } catch (error) {
    return failure(error, '微信分享未完成')
  }
}
