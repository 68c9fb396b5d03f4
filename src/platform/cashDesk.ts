import { config } from '@/config'
import { inBackground } from './appState'
import { leaveLaunchArguments } from './runtime'
import { orNever, showStandIn } from './standIn'

/** The browser's cash desk. Like a real channel it asks the platform's server for the bill, and tells it of the money before the app hears. */

/** `unpaid`: the member has closed the cash desk. `unknown`: the money may have been taken. */
export type ChannelAnswer = 'paid' | 'unpaid' | 'unknown'

interface Bill {
  title: string
  orderNo: string
  amount: string
}

async function ask<T>(path: string, fields: Record<string, string>): Promise<T> {
  const answer = await fetch(config.API + path, { method: 'POST', body: new URLSearchParams(fields) })
  const { code, msg, data } = (await answer.json()) as { code: number; msg: string; data: T }
  if (code !== 0) throw new Error(msg)
  return data
}

/** `order` is whatever the channel was handed. Resolves when the desk is open, with the answer to come. */
export async function openDesk(
  title: string,
  order: string,
  done?: (answer: ChannelAnswer) => void,
): Promise<{ answer: Promise<ChannelAnswer> }> {
  const bill = await ask<Bill>('/channel/bill', { order })
  const answer = inBackground(async () => {
    const rows = [
      { label: '商品', value: bill.title },
      { label: '订单编号', value: bill.orderNo },
      { label: '金额', value: `¥${bill.amount}` },
    ]
    const confirmed = await showStandIn({ title, rows, confirm: '确认支付', cancel: '取消支付', maySwitch: true })
    if (confirmed === undefined) return undefined
    // Like a real channel it may report an error after the payment.
    if (confirmed) await ask('/channel/notice', { order })
    const given: ChannelAnswer = confirmed ? 'paid' : 'unpaid'
    done?.(given)
    return given
  })
  return { answer: answer.then(orNever) }
}

/** After an error it leaves no word. */
export async function openCashierDesk(order: string) {
  const leaveWord = (answer: ChannelAnswer) => leaveLaunchArguments(answer === 'paid' ? 'success' : 'error')
  const { answer } = await openDesk('微信支付收银台', order, leaveWord)
  answer.catch(() => undefined)
}
