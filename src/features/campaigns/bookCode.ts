import { shopAntiFake } from '@/apis/common'
import { isRefusal, required } from '@/apis/http'
import type { AntiFakeResult } from '@/apis/records/campaigns'
import { attemptAt, endAttempt, noteAttempt, type Attempt } from '@/services/attempts'

/**
 * The check that names the book uses up its code, also where its answer gets lost. So the phone remembers that the code
 * was unused when the member typed it in: then "already verified" speaks of their own check, and the book is genuine.
 */
type Check = Attempt<'unused' | 'asked'>
const nameOf = (securityCode: string) => `bookCode:${securityCode}`

/** Finds the book of a code, and leaves the code as it is. */
export async function findBook(securityCode: string): Promise<number> {
  const found = await shopAntiFake({ securityCode })
  const bookId = required(found?.bookId)
  if (!found.verification) noteAttempt(nameOf(securityCode), { what: 'unused', since: Date.now() } satisfies Check)
  return bookId
}

export async function verifyBook(bookId: string | number, securityCode: string): Promise<AntiFakeResult> {
  const about = nameOf(securityCode)
  const earlier: Check | undefined = attemptAt(about)
  if (earlier) noteAttempt(about, { ...earlier, what: 'asked' } satisfies Check)
  try {
    const found = required(await shopAntiFake({ bookId, securityCode }))
    endAttempt(about)
    return earlier?.what === 'asked' && found.bookName ? { ...found, verification: 0 } : found
  } catch (error) {
    if (earlier && isRefusal(error)) noteAttempt(about, earlier)
    throw error
  }
}
