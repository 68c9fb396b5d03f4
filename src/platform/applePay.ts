import { bridge } from './bridge'
import { addPhoneTools, askStandIn } from './standIn'
import { runtimeStorage } from './storage'
import { isIos } from './system'

/**
 * Buying coins from Apple. A transaction is the member's receipt: the server credits it. The phone keeps it until the app
 * finishes it, and hands it over again until then, whoever is logged in.
 */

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
    /** The `transactionIdentifier`. */
    appleFinish: { send: string }
  }
}

declare module './standIn' {
  interface PhoneTools {
    applePurchase?(productid: string): void
  }
}

const UNFINISHED = 'applePurchases'
const unfinished = () => runtimeStorage.get<AppleTransaction[]>(UNFINISHED) ?? []

let lastId = 0
function charge(productid: string): AppleTransaction {
  lastId = Math.max(lastId + 1, Date.now())
  const transaction = {
    transactionIdentifier: String(lastId),
    transactionReceipt: `receipt-${lastId}-${productid}`,
    transactionDate: new Date().toISOString(),
    payment: { productid, quantity: 1 },
  }
  runtimeStorage.set(UNFINISHED, [...unfinished(), transaction])
  return transaction
}

addPhoneTools({ applePurchase: (productid) => void charge(productid) })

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
  return charge(productid)
}

/** All that was paid and isn't finished. */
export const restoreApple = async (): Promise<AppleTransaction[]> =>
  bridge() ? bridge()!.call('appleRestore', undefined) : unfinished()

/** Only once the server has credited it: the phone forgets it then. */
export async function finishApple({ transactionIdentifier: id }: AppleTransaction): Promise<void> {
  if (bridge()) return bridge()!.call('appleFinish', id)
  const left = unfinished().filter((one) => one.transactionIdentifier !== id)
  runtimeStorage.set(UNFINISHED, left)
}
