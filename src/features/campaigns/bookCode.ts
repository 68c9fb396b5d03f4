/**
 * Inside each book is a code that proves that the book is genuine. The first verification uses up the code. If the
 * response to this verification gets lost, the user tries again, and the server says that the code was already used.
 *
 * To recognize this case, the app stores that the code was still unused when the user entered it, and that a
 * verification was sent. Then it knows that this user has used the code, and shows the book as genuine.
 */

import { shopAntiFake } from '@/apis/campaigns'
import { mayHaveSucceeded, RequestError, requireData } from '@/apis/http'
import type { AntiFakeResult } from '@/apis/records/bookVerification'
import { createAttemptStore } from '@/services/attempts'

// These strings are stored on the phone, so they can't change.
const UNUSED = 'unused'
const VERIFICATION_SENT = 'asked'
type CodeState = typeof UNUSED | typeof VERIFICATION_SENT

/** After this time, the app no longer assumes that it was this user who has used the code. */
const MAX_ATTEMPT_AGE_MS = 24 * 60 * 60 * 1000

const getAttemptStore = (securityCode: string) => createAttemptStore<CodeState>(`bookCode:${securityCode}`)

/** Returns the id of the book to which a code belongs. This doesn't use up the code. */
export async function findBook(securityCode: string): Promise<number> {
  const result = await shopAntiFake({ securityCode })
  const bookId = requireData(result?.bookId)
  const isUnused = !result.verification
  if (isUnused) getAttemptStore(securityCode).set({ content: UNUSED, sentAt: Date.now() })
  return bookId
}

/** Verifies a book with its code. In the result, `verification` is 0 if the book is genuine. */
export async function verifyBook(bookId: string | number, securityCode: string): Promise<AntiFakeResult> {
  const attemptStore = getAttemptStore(securityCode)
  const previousAttempt = getRecentAttempt(securityCode)
  if (previousAttempt) attemptStore.set({ ...previousAttempt, content: VERIFICATION_SENT })
  try {
    const result = requireData(await shopAntiFake({ bookId, securityCode }))
    attemptStore.clear()
    const hasThisUserUsedCode = previousAttempt?.content === VERIFICATION_SENT
    // A response without a name isn't about a book, so it proves nothing.
    const isAboutBook = Boolean(result.bookName)
    return hasThisUserUsedCode && isAboutBook ? { ...result, verification: 0 } : result
  } catch (error) {
    // The server has certainly not processed this request, so the app forgets that it was sent.
    const hasCertainlyFailed = error instanceof RequestError && !mayHaveSucceeded(error)
    if (previousAttempt && hasCertainlyFailed) attemptStore.set(previousAttempt)
    throw error
  }
}

function getRecentAttempt(securityCode: string) {
  const attempt = getAttemptStore(securityCode).get()
  const isRecent = attempt && Date.now() - attempt.sentAt < MAX_ATTEMPT_AGE_MS
  return isRecent ? attempt : undefined
}
