import { isRejection } from '@/apis/http'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { finance } from '@/apis/wallet'
import { config } from '@/config'
import { finishAppleTransaction, type AppleTransaction } from '@/platform/applePay'
import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'
import { APPLE_PAYMENTS_KEY_PREFIX, PAYMENT_KEY_PREFIX } from '@/store/storageKeys'
import { toList } from '@/utils/lists'

/**
 * Payments that Apple has received, and for which the server hasn't credited the coins yet. They are stored per user,
 * because several people may use the phone, and the server credits the coins to the user who sends the payment.
 *
 * Nothing is kept in variables: a response may arrive after its page has closed, and another page may have added a
 * payment meanwhile. So every change reads the stored list first.
 */
export type PendingPayments = ReturnType<typeof getPendingPayments>

/**
 * For each product, the last user who has started to buy it. The phone may deliver the payment only later, when another
 * user is logged in.
 */
const BUYERS_KEY = `${PAYMENT_KEY_PREFIX}coinBuyers`
const getBuyers = () => storage.get<Record<string, number | undefined>>(BUYERS_KEY) ?? {}

/**
 * Returns the payments of the user who is logged in now. If another user logs in later, the returned functions still
 * work with the payments of the first user.
 */
export function getPendingPayments() {
  const ownerId = getUserId()
  const ownKey = APPLE_PAYMENTS_KEY_PREFIX + ownerId

  /** Call this after the server has credited the coins. */
  function remove(payment: AppleTransaction) {
    const otherPayments = readPayments(ownKey).filter((other) => !isSamePayment(other, payment))
    if (otherPayments.length) storePayments(ownKey, otherPayments)
    else storage.remove(ownKey)
    // If this fails, the phone delivers the payment again. The server then rejects it as credited.
    finishAppleTransaction(payment).catch(console.error)
  }

  /** Sends a payment to the server, which credits the coins. */
  async function credit(payment: AppleTransaction) {
    const { transactionReceipt, transactionIdentifier, transactionDate, payment: product } = payment
    const fields = {
      isSandBox: config.iosIsSandBox,
      verifyUrlString: transactionReceipt,
      transactionId: transactionIdentifier,
      productId: product.productid,
      transactionDate,
      quantity: product.quantity,
    }
    await finance(fields, { ignoreToast: true })
    remove(payment)
  }

  return {
    getAll: () => readPayments(ownKey),
    /** Check this before a payment is sent, because the server credits the user who is logged in. */
    isOwnerLoggedIn: () => getUserId() === ownerId,

    /** Call this before the phone asks for money, because the app may be closed before it knows of the payment. */
    storeBuyer(productId: string) {
      storage.set(BUYERS_KEY, { ...getBuyers(), [productId]: ownerId }, { keepPreviousOnFailure: true })
    },

    /**
     * Stores a payment for its buyer, or for the current user if the buyer isn't known. Returns whether the payment
     * belongs to the current user.
     */
    store(payment: AppleTransaction): boolean {
      const existingKey = storage
        .keys()
        .filter((key) => key.startsWith(APPLE_PAYMENTS_KEY_PREFIX))
        .find((key) => readPayments(key).some((other) => isSamePayment(other, payment)))
      if (existingKey) return existingKey === ownKey

      const buyerId = getBuyers()[payment.payment.productid] ?? ownerId
      const key = APPLE_PAYMENTS_KEY_PREFIX + buyerId
      storePayments(key, [...readPayments(key), payment])
      return key === ownKey
    },

    credit,

    /** Like `credit`, but for a payment that may have been credited before. The server then rejects it. */
    async creditAgain(payment: AppleTransaction) {
      try {
        await credit(payment)
      } catch (error) {
        const wasCreditedBefore = isRejection(error) && error.code === ALREADY_CREDITED_CODE
        if (!wasCreditedBefore) throw error
        remove(payment)
      }
    },

    remove,
  }
}

function readPayments(key: string): AppleTransaction[] {
  const stored = storage.get<AppleTransaction[]>(key)
  return toList(stored)
}

/** If the storage is full, the new payment isn't stored, but the earlier ones are kept. */
const storePayments = (key: string, payments: AppleTransaction[]) =>
  storage.set(key, payments, { keepPreviousOnFailure: true })

const isSamePayment = (a: AppleTransaction, b: AppleTransaction) => a.transactionIdentifier === b.transactionIdentifier
