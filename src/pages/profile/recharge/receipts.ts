import { isRejection } from '@/apis/http'
import { finance } from '@/apis/member'
import { CREDITED_BEFORE_CODE } from '@/apis/records/wallet'
import { config } from '@/config'
import { finishApplePurchase, type AppleTransaction } from '@/platform/applePay'
import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'
import { APPLE_PAYMENTS_KEY_PREFIX, PAYMENT_KEY_PREFIX } from '@/store/storageKeys'
import { toList } from '@/utils/lists'

/**
 * Payments to Apple for which the server hasn't credited the coins yet. They are stored per user, because several people may
 * use the phone, and the server credits the coins to whoever sends the receipt.
 *
 * Nothing is cached in variables: a response may arrive after its page has closed, and another page may have added a payment
 * meanwhile. So every change reads the stored list first.
 */

/**
 * The last user who started to buy each product. The phone may deliver a payment only later, when another user is logged in.
 */
const BUYERS_KEY = `${PAYMENT_KEY_PREFIX}coinBuyers`
const getBuyers = () => storage.get<Record<string, number | undefined>>(BUYERS_KEY) ?? {}

export type Receipts = ReturnType<typeof getReceipts>

/** The payments of the user who is logged in now. They stay those of this user, even if another one logs in. */
export function getReceipts() {
  const owner = getUserId()
  const ownKey = APPLE_PAYMENTS_KEY_PREFIX + owner

  /** Call this after the server has credited the payment. */
  function remove(transaction: AppleTransaction) {
    const otherTransactions = readTransactions(ownKey).filter((other) => !isSameTransaction(other, transaction))
    if (otherTransactions.length) storeTransactions(ownKey, otherTransactions)
    else storage.remove(ownKey)
    // If this fails, the phone delivers the payment again, and the server knows it.
    finishApplePurchase(transaction).catch(console.error)
  }

  /** Sends a payment to the server, which credits the coins. */
  async function credit(transaction: AppleTransaction) {
    const { transactionReceipt, transactionIdentifier, transactionDate, payment } = transaction
    const receipt = {
      isSandBox: config.iosIsSandBox,
      verifyUrlString: transactionReceipt,
      transactionId: transactionIdentifier,
      productId: payment.productid,
      transactionDate,
      quantity: payment.quantity,
    }
    await finance(receipt, { ignoreToast: true })
    remove(transaction)
  }

  return {
    getPending: () => readTransactions(ownKey),
    /** Check this before a payment is sent, because the server credits the user who is logged in. */
    isOwnerLoggedIn: () => getUserId() === owner,

    /** Call this before the phone asks for money, because the app may be closed before it knows of the payment. */
    storeBuyer(productid: string) {
      storage.set(BUYERS_KEY, { ...getBuyers(), [productid]: owner }, { keepPrevious: true })
    },

    /**
     * Stores a payment for the user who has made it. If that isn't known, it belongs to the current user. Returns whether it
     * belongs to the current user.
     */
    store(transaction: AppleTransaction): boolean {
      const existingKey = storage
        .keys()
        .filter((key) => key.startsWith(APPLE_PAYMENTS_KEY_PREFIX))
        .find((key) => readTransactions(key).some((other) => isSameTransaction(other, transaction)))
      if (existingKey) return existingKey === ownKey

      const buyer = getBuyers()[transaction.payment.productid] ?? owner
      const key = APPLE_PAYMENTS_KEY_PREFIX + buyer
      storeTransactions(key, [...readTransactions(key), transaction])
      return key === ownKey
    },

    credit,

    /** For a payment that may have been credited before. The server credits it only once, and rejects it the second time. */
    async creditAgain(transaction: AppleTransaction) {
      try {
        await credit(transaction)
      } catch (error) {
        const wasCreditedBefore = isRejection(error) && error.code === CREDITED_BEFORE_CODE
        if (!wasCreditedBefore) throw error
        remove(transaction)
      }
    },

    remove,
  }
}

function readTransactions(key: string): AppleTransaction[] {
  const stored = storage.get<AppleTransaction[]>(key)
  return toList(stored)
}

/** If the storage is full, the new payment isn't stored, but the earlier ones are kept. */
const storeTransactions = (key: string, transactions: AppleTransaction[]) =>
  storage.set(key, transactions, { keepPrevious: true })

const isSameTransaction = (a: AppleTransaction, b: AppleTransaction) =>
  a.transactionIdentifier === b.transactionIdentifier
