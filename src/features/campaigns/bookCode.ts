import { shopAntiFake } from '@/apis/common'
import { RequestError, required } from '@/apis/http'
import type { AntiFakeResult } from '@/apis/records/campaigns'
import { doubtAbout } from '@/services/attempts'

/** By then somebody else may have used the code up. */
const LASTS_MS = 24 * 3600_000

/**
 * The check that names the book uses up its code, also where its answer gets lost. So the phone remembers that the code
 * was unused when the member typed it in: then "already verified" speaks of their own check, and the book is genuine.
 */
const checkOf = (securityCode: string) => doubtAbout<'unused' | 'asked'>(`bookCode:${securityCode}`)

/** Finds the book of a code, and leaves the code as it is. */
export async function findBook(securityCode: string): Promise<number> {
  const found = await shopAntiFake({ securityCode })
  const bookId = required(found?.bookId)
  if (!found.verification) checkOf(securityCode).set({ what: 'unused', since: Date.now() })
  return bookId
}

export async function verifyBook(bookId: string | number, securityCode: string): Promise<AntiFakeResult> {
  const check = checkOf(securityCode)
  const noted = check.get()
  const earlier = noted && Date.now() - noted.since < LASTS_MS ? noted : undefined
  if (earlier) check.set({ ...earlier, what: 'asked' })
  try {
    const found = required(await shopAntiFake({ bookId, securityCode }))
    check.clear()
    return earlier?.what === 'asked' && found.bookName ? { ...found, verification: 0 } : found
  } catch (error) {
    if (earlier && error instanceof RequestError && !error.lost) check.set(earlier)
    throw error
  }
}
