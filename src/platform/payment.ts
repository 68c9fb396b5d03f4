import { config } from '@/config'
import { onAppState } from './appState'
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

/** A channel may report an error after the payment: once the member was there, a failure says nothing of the money. */
async function unlessThere<T>(ask: () => Promise<T>, unheard: T): Promise<T> {
  let wasThere = false
  const stop = onAppState((shown) => {
    wasThere ||= !shown
  })
  try {
    return await ask()
  } catch (error) {
    if (!wasThere) throw error
    return unheard
  } finally {
    stop()
  }
}

/** Both fail when the other app couldn't be opened. */
export const payWithWechat = (order: WechatOrder) =>
  unlessThere<ChannelAnswer>(
    async () =>
      bridge()
        ? bridge()!.call('payWithWechat', order)
        : (await (await desk()).openDesk('微信支付', order.prepayid)).answer,
    'unknown',
  )
export const payWithAlipay = (order: string) =>
  unlessThere<ChannelAnswer>(
    async () =>
      bridge() ? bridge()!.call('payWithAlipay', order) : (await (await desk()).openDesk('支付宝支付', order)).answer,
    'unknown',
  )

/** Settles once the cashier mini program is open; it reopens the app with "success" or "error" as launch arguments. */
export async function openCashier(payInfo: Record<string, unknown>): Promise<void> {
  const order = JSON.stringify(payInfo)
  if (!bridge()) return (await desk()).openCashierDesk(order)
  // The cashier reads the plain text.
  const cashier = {
    originalId: config.WX_MINI_ORIGINAL_ID ?? '',
    type: config.WX_MINI_TYPE ?? 0,
    path: `${config.WX_MINI_PAY_PATH}?payInfo=${order}`,
  }
  await unlessThere(() => launchMiniProgram(cashier), undefined)
}
