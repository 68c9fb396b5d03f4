import { isRefusal } from '@/apis/http'
import { finance } from '@/apis/member'
import { CREDITED_BEFORE } from '@/apis/records/wallet'
import { config } from '@/config'
import { finishApple, type AppleTransaction } from '@/platform/applePay'
import { storage } from '@/platform/storage'
import { MONEY, userId } from '@/store/session'
import { listOf } from '@/utils/lists'

/**
 * What Apple has charged for and the server hasn't credited yet, by member. Every change reads and writes the stored
 * list, because an answer may come when its page is gone and another has added to it.
 */

const PREFIX = 'iosRecoverPayInfo'

function read(key: string): AppleTransaction[] {
  const stored = storage.get<AppleTransaction[]>(key)
  return listOf(stored)
}
/** A phone without room for one more receipt must not lose those that it has. */
const write = (key: string, receipts: AppleTransaction[]) => storage.set(key, receipts, { keepOlder: true })

/** Who last began to buy each product: the phone may hand over what they have paid when somebody else is logged in. */
const BUYERS = `${MONEY}coinBuyers`
const buyers = () => storage.get<Record<string, number | undefined>>(BUYERS) ?? {}

const same = (a: AppleTransaction) => (b: AppleTransaction) => a.transactionIdentifier === b.transactionIdentifier

/** The receipts of whoever is logged in now; they stay theirs whoever logs in next. */
export function myReceipts() {
  const owner = userId()
  const key = PREFIX + owner
  /** The server has credited it. A phone that doesn't hear so hands it over once more. */
  const drop = (transaction: AppleTransaction) => {
    const left = read(key).filter((one) => !same(transaction)(one))
    if (left.length) write(key, left)
    else storage.remove(key)
    finishApple(transaction).catch(console.error)
  }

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
    drop(transaction)
  }

  return {
    pending: () => read(key),
    /** Only then may they be sent: the server credits whoever sends them. */
    ownerIsHere: () => userId() === owner,
    drop,

    /** Has to be noted before the phone asks for money: the app may end before it hears of any. */
    noteBuyer: (productid: string) => storage.set(BUYERS, { ...buyers(), [productid]: owner }, { keepOlder: true }),

    /**
     * Stores it once, with whoever has bought it; where nobody knows that, with whoever is here. Answers false for a
     * purchase of another member of this phone.
     */
    keep(transaction: AppleTransaction): boolean {
      const holder = storage.keys().find((one) => one.startsWith(PREFIX) && read(one).some(same(transaction)))
      const home = holder ?? PREFIX + (buyers()[transaction.payment.productid] ?? owner)
      if (!holder) write(home, [...read(home), transaction])
      return home === key
    },

    credit,

    /** For one whose answer was lost: the server credits it once, however often it comes, and says so. */
    async settle(transaction: AppleTransaction) {
      try {
        await credit(transaction)
      } catch (error) {
        if (!isRefusal(error) || error.code !== CREDITED_BEFORE) throw error
        drop(transaction)
      }
    },
  }
}

export type Receipts = ReturnType<typeof myReceipts>
