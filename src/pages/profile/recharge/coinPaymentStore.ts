/**
 * Stores payments that Apple has received, and for which the server hasn't credited the coins yet. They are stored per
 * user, because several people may use the phone, and the server credits the coins to the user who sends the payment.
 *
 * Nothing is kept in variables: a response may arrive after its page has closed, and another page may have added a
 * payment meanwhile. So every change reads the stored list first.
 */

import { isRejection } from '@/apis/http'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { finance as creditCoins } from '@/apis/wallet'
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
const BUYERS_KEY = `${PAYMENT_KEY_PREFIX}coinBuyers`
const getBuyers = () => storage.get<Record<string, number | undefined>>(BUYERS_KEY) ?? {}

/**
 * Returns the store of the user who is logged in now, its owner. If another user logs in later, the store still belongs
 * to the first one.
 */
export function getCoinPaymentStore() {
  const ownerId = getUserId()
  const ownKey = APPLE_PAYMENTS_KEY_PREFIX + ownerId

  /** Call this before the phone asks for money, because the app may be closed before it knows of the payment. */
  function storeBuyer(productId: string) {
    storage.set(BUYERS_KEY, { ...getBuyers(), [productId]: ownerId }, { keepPreviousOnFailure: true })
  }

  /**
   * Stores a payment for its buyer, or for the owner if the buyer isn't known. Does nothing if the payment is already
   * stored. Returns whether the payment belongs to the owner.
   */
  function add(transaction: AppleTransaction): boolean {
    const existingKey = storage
      .keys()
      .filter((key) => key.startsWith(APPLE_PAYMENTS_KEY_PREFIX))
      .find((key) => readPayments(key).some((other) => isSamePayment(other, transaction)))
    if (existingKey) return existingKey === ownKey

    const buyerId = getBuyers()[transaction.payment.productid] ?? ownerId
    const buyerKey = APPLE_PAYMENTS_KEY_PREFIX + buyerId
    writePayments(buyerKey, [...readPayments(buyerKey), transaction])
    return buyerKey === ownKey
  }

  /**
   * Sends a payment to the server, which credits the coins, and then removes it. Check `isOwnerLoggedIn` before,
   * because the server credits the user who is logged in.
   */
  async function credit(transaction: AppleTransaction) {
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

  /** Like `credit`, but also succeeds if the server rejects the payment because it has credited the coins before. */
  async function creditAgain(transaction: AppleTransaction) {
    try {
      await credit(transaction)
    } catch (error) {
      const wasCreditedBefore = isRejection(error) && error.code === ALREADY_CREDITED_CODE
      if (!wasCreditedBefore) throw error
      remove(transaction)
    }
  }

  /** Call this after the server has credited the coins. */
  function remove(transaction: AppleTransaction) {
    const otherPayments = readPayments(ownKey).filter((other) => !isSamePayment(other, transaction))
    if (otherPayments.length) writePayments(ownKey, otherPayments)
    else storage.remove(ownKey)
    // If this fails, the phone delivers the payment again. The server then rejects it as credited.
    finishAppleTransaction(transaction).catch(console.error)
  }

  return {
    getAll: () => readPayments(ownKey),
    isOwnerLoggedIn: () => getUserId() === ownerId,
    storeBuyer,
    add,
    credit,
    creditAgain,
    remove,
  }
}

function readPayments(key: string): AppleTransaction[] {
  const stored = storage.get<AppleTransaction[]>(key)
  return toList(stored)
}

/** If the phone's storage is full, the new payment isn't stored, but the earlier ones are kept. */
const writePayments = (key: string, payments: AppleTransaction[]) =>
  storage.set(key, payments, { keepPreviousOnFailure: true })

const isSamePayment = (a: AppleTransaction, b: AppleTransaction) => a.transactionIdentifier === b.transactionIdentifier
