import { bridge } from './bridge'
import { addPhoneTools, askStandIn } from './standIn'
import { isIos } from './system'

/** Buying coins from Apple. A transaction is the member's receipt: the server credits it. */

export interface AppleTransaction {
  transactionIdentifier: string
  transactionReceipt: string
  transactionDate: string
  payment: { productid: string; quantity: number }
}

declare module './bridge' {
  interface BridgeCalls {
    appleProducts: { send: string[] }
    applePay: { send: string; answer: AppleTransaction }
    appleRestore: { answer: AppleTransaction[] }
  }
}

declare module './standIn' {
  interface PhoneTools {
    applePurchase?(productid: string): void
  }
}

let lastId = 0
function charged(productid: string): AppleTransaction {
  lastId = Math.max(lastId + 1, Date.now())
  return {
    transactionIdentifier: String(lastId),
    transactionReceipt: `receipt-${lastId}-${productid}`,
    transactionDate: new Date().toISOString(),
    payment: { productid, quantity: 1 },
  }
}

const undelivered: AppleTransaction[] = []
addPhoneTools({ applePurchase: (productid) => void undelivered.push(charged(productid)) })

/** Fails where Apple sells nothing, or not these products. Has to succeed before the first purchase. */
export async function appleProducts(ids: string[]): Promise<void> {
  if (bridge()) return bridge()!.call('appleProducts', ids)
  if (!isIos()) throw new Error('Only iOS buys from Apple')
}

/** Fails when the member cancels. */
export async function payWithApple(productid: string): Promise<AppleTransaction> {
  if (bridge()) return bridge()!.call('applePay', productid)
  const confirmed = await askStandIn({
    title: 'App Store',
    rows: [{ label: '商品', value: productid }],
    confirm: '确认支付',
    cancel: '取消支付',
  })
  if (!confirmed) throw new Error('cancelled')
  return charged(productid)
}

/** Purchases that were paid and never handed over. */
export const restoreApple = async (): Promise<AppleTransaction[]> =>
  bridge() ? bridge()!.call('appleRestore', undefined) : undelivered.splice(0)
