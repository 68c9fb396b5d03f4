/**
 * Stores payments that Apple has received, and for which the server hasn't credited the coins yet. They are stored per
 * user, because several people may use the phone, and the server credits the coins to the user who sends the payment.
 *
 * Nothing is kept in variables: a response may arrive after its page has closed, and another page may have added a
 * payment meanwhile. So every change reads the stored list first.
 */

import { isRejection, RequestError } from '@/apis/http'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { creditCoins } from '@/apis/wallet'
import { config } from '@/config'
import { finishAppleTransaction, type AppleTransaction } from '@/platform/applePay'
import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'
import { APPLE_PAYMENTS_KEY_PREFIX, PAYMENT_KEY_PREFIX } from '@/store/storageKeys'
import { toList } from '@/utils/lists'

export type CoinPaymentStore = ReturnType<typeof getCoinPaymentStore>

/**
 * For each product, the last user who has started to buy it. The phone may deliver the payment only later, when another
 * user is logged in.
 */
const LAST_BUYERS_KEY = `${PAYMENT_KEY_PREFIX}coinBuyers`
const getLastBuyers = () => storage.get<Record<string, number | undefined>>(LAST_BUYERS_KEY) ?? {}

/**
 * Returns the store of the user who is logged in now, its owner. If another user logs in later, the store still belongs
 * to the first one.
 */
export function getCoinPaymentStore() {
  const ownerId = getUserId()
  const ownKey = APPLE_PAYMENTS_KEY_PREFIX + ownerId

  /**
   * Remembers the owner as the last buyer of a product. Call this before the phone asks for money, because the app may
   * be closed before it knows of the payment.
   */
  function markOwnerAsLastBuyer(productId: string) {
    storage.set(LAST_BUYERS_KEY, { ...getLastBuyers(), [productId]: ownerId }, { keepPreviousOnFailure: true })
  }

  /**
   * Stores a payment for the last buyer of its product, who may be another user than the owner. If nobody is known as
   * the buyer, it is stored for the owner. A payment that is already stored for somebody stays there.
   */
  function storeForBuyer(transaction: AppleTransaction) {
    if (isStored(transaction)) return
    const buyerId = getLastBuyers()[transaction.payment.productid] ?? ownerId
    const buyerKey = APPLE_PAYMENTS_KEY_PREFIX + buyerId
    writePayments(buyerKey, [...readPayments(buyerKey), transaction])
  }

  /**
   * Sends a payment to the server, which credits the coins, and then removes it. Rejects if the server has credited the
   * coins before: its message then tells the user so.
   */
  async function credit(transaction: AppleTransaction) {
    // The server would give the coins to the user who is logged in now. The payment stays stored for its owner.
    if (getUserId() !== ownerId) throw new RequestError('The owner has logged out.', 'loginExpired')
    const fields = {
      isSandBox: config.iosIsSandBox,
      verifyUrlString: transaction.transactionReceipt,
      transactionId: transaction.transactionIdentifier,
      productId: transaction.payment.productid,
      transactionDate: transaction.transactionDate,
      quantity: transaction.payment.quantity,
    }
    await creditCoins(fields, { ignoreToast: true })
    remove(transaction)
  }

  /** Does the same as `credit`, but also succeeds if the server has credited the coins before. */
  async function ensureCredited(transaction: AppleTransaction) {
    try {
      await credit(transaction)
    } catch (error) {
      const wasCreditedBefore = isRejection(error) && error.code === ALREADY_CREDITED_CODE
      if (!wasCreditedBefore) throw error
      remove(transaction)
    }
  }

  /**
   * Removes a payment from the store, and finishes it on the phone. Call this after the server has credited the coins.
   */
  function remove(transaction: AppleTransaction) {
    const otherPayments = readPayments(ownKey).filter((other) => !isSamePayment(other, transaction))
    if (otherPayments.length) writePayments(ownKey, otherPayments)
    else storage.remove(ownKey)
    // If this fails, the phone delivers the payment again. The server then rejects it as credited.
    finishAppleTransaction(transaction).catch(console.error)
  }

  return {
    /** The owner's payments. */
    getAll: () => readPayments(ownKey),
    /** Whether this is one of the owner's payments. */
    has: (transaction: AppleTransaction) => includesPayment(readPayments(ownKey), transaction),
    markOwnerAsLastBuyer,
    storeForBuyer,
    credit,
    ensureCredited,
    remove,
  }
}

/** Whether a payment is stored, no matter for which user. */
function isStored(transaction: AppleTransaction): boolean {
  const keysOfAllUsers = storage.keys().filter((key) => key.startsWith(APPLE_PAYMENTS_KEY_PREFIX))
  return keysOfAllUsers.some((key) => includesPayment(readPayments(key), transaction))
}

function readPayments(key: string): AppleTransaction[] {
  const stored = storage.get<AppleTransaction[]>(key)
  return toList(stored)
}

/**
 * Stores payments. If the phone's storage is full, the earlier ones are kept. The new payment isn't lost: until it is
 * finished, the phone delivers it again.
 */
const writePayments = (key: string, payments: AppleTransaction[]) =>
  storage.set(key, payments, { keepPreviousOnFailure: true })

const includesPayment = (payments: AppleTransaction[], transaction: AppleTransaction) =>
  payments.some((payment) => isSamePayment(payment, transaction))

const isSamePayment = (a: AppleTransaction, b: AppleTransaction) => a.transactionIdentifier === b.transactionIdentifier
