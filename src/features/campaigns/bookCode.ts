/**
 * Inside each book is a code that proves that the book is genuine. The first verification uses up the code. If the
 * response to this verification gets lost, the user tries again, and the server says that the code was already used.
 *
 * To recognize this case, the app stores the state of the code on the phone:
 * 1. The user enters the code, and the server says that nobody has used it: `UNUSED`.
 * 2. The app is about to verify the book: `VERIFICATION_SENT`. This state stays if the response gets lost.
 * 3. At the next attempt, the app therefore knows that this user has used the code, and shows the book as genuine.
 */

import { shopAntiFake } from '@/apis/campaigns'
import { mayHaveSucceeded, RequestError, requireData } from '@/apis/http'
import { VERIFICATION, type AntiFakeResult } from '@/apis/records/bookVerification'
import { createAttemptStore } from '@/services/attempts'

// These strings are stored on the phone, so they can't change.
const UNUSED = 'unused'
const VERIFICATION_SENT = 'asked'
type CodeState = typeof UNUSED | typeof VERIFICATION_SENT

/** Later, somebody else may have used the code, so the app forgets its state. */
const MAX_STATE_AGE_MS = 24 * 60 * 60 * 1000

/** Of a stored attempt, only `content` and `sentAt` are used: the state, and when the user entered the code. */
const getCodeStateStore = (securityCode: string) => createAttemptStore<CodeState>(`bookCode:${securityCode}`)

/** Returns the id of the book to which a code belongs. This doesn't use up the code. */
export async function findBook(securityCode: string): Promise<number> {
  const result = await shopAntiFake({ securityCode })
  const bookId = requireData(result?.bookId)
  const isUnused = !result.verification
  if (isUnused) getCodeStateStore(securityCode).set({ content: UNUSED, sentAt: Date.now() })
  return bookId
}

/** Verifies a book with its code. This uses up the code. */
export async function verifyBook(bookId: string | number, securityCode: string): Promise<AntiFakeResult> {
  const codeStateStore = getCodeStateStore(securityCode)
  const previousState = getRecentCodeState(securityCode)
  if (previousState) codeStateStore.set({ ...previousState, content: VERIFICATION_SENT })
  try {
    const result = requireData(await shopAntiFake({ bookId, securityCode }))
    codeStateStore.clear()
    const hasThisUserUsedCode = previousState?.content === VERIFICATION_SENT
    // Without a name, the response isn't about a book, so it proves nothing.
    const isAboutBook = Boolean(result.bookName)
    return hasThisUserUsedCode && isAboutBook ? { ...result, verification: VERIFICATION.GENUINE } : result
  } catch (error) {
    // If the server has certainly not processed the request, the code is as it was before.
    const hasCertainlyFailed = error instanceof RequestError && !mayHaveSucceeded(error)
    if (previousState && hasCertainlyFailed) codeStateStore.set(previousState)
    throw error
  }
}

function getRecentCodeState(securityCode: string) {
  const state = getCodeStateStore(securityCode).get()
  const isRecent = state && Date.now() - state.sentAt < MAX_STATE_AGE_MS
  return isRecent ? state : undefined
}
