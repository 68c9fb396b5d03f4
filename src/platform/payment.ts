import { config } from '@/config'
import { bridge } from './bridge'
import type { ChannelAnswer } from './cashDesk'
import { launchMiniProgram } from './miniProgram'

/** The ways in which other apps take money. A browser shows a small cash desk in their place. */

/** As WeChat wants it. */
export interface WechatOrder {
  prepayid: string
  appid: string
  partnerid: string
  package: string
  noncestr: string
  timestamp: string
  sign: string
}

declare module './bridge' {
  interface BridgeCalls {
    payWithWechat: { send: WechatOrder; answer: ChannelAnswer }
    /** The order text, as the server signed it. */
    payWithAlipay: { send: string; answer: ChannelAnswer }
  }
}

const desk = () => import('./cashDesk')

/** Both fail when the other app couldn't be opened. */
export const payWithWechat = async (order: WechatOrder): Promise<ChannelAnswer> =>
  bridge() ? bridge()!.call('payWithWechat', order) : (await (await desk()).openDesk('微信支付', order.prepayid)).answer
export const payWithAlipay = async (order: string): Promise<ChannelAnswer> =>
  bridge() ? bridge()!.call('payWithAlipay', order) : (await (await desk()).openDesk('支付宝支付', order)).answer

/** Settles once the cashier mini program is open; it reopens the app with "success" or "error" as launch arguments. */
export async function openCashier(payInfo: Record<string, unknown>): Promise<void> {
  const order = JSON.stringify(payInfo)
  if (!bridge()) return (await desk()).openCashierDesk(order)
  // The cashier reads the plain text.
  await launchMiniProgram({
    originalId: config.WX_MINI_ORIGINAL_ID ?? '',
    type: config.WX_MINI_TYPE ?? 0,
    path: `${config.WX_MINI_PAY_PATH}?payInfo=${order}`,
  })
}
