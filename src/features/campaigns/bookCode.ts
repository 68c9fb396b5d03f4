import { shopAntiFake } from '@/apis/campaigns'
import { mayHaveSucceeded, RequestError, requireData } from '@/apis/http'
import type { AntiFakeResult } from '@/apis/records/bookVerification'
import { createAttemptStore } from '@/services/attempts'

/**
 * Inside each book is a code that proves that the book is genuine. The first verification uses up the code. If the
 * response to this verification gets lost, the user tries again, and the server says that the code was already used.
 *
 * To recognize this case, the app stores that the code was still unused when the user entered it, and that a
 * verification was sent. Then it knows that this user has used the code, and shows the book as genuine.
 */

/** `asked`: the app has sent a verification. These strings are stored on the phone, so they can't change. */
type CodeState = 'unused' | 'asked'

/** After this time, somebody else may have used the code. */
const MAX_ATTEMPT_AGE_MS = 24 * 3600_000

const getAttempts = (securityCode: string) => createAttemptStore<CodeState>(`bookCode:${securityCode}`)

/** Returns the id of the book to which a code belongs. This doesn't use up the code. */
export async function findBook(securityCode: string): Promise<number> {
  const result = await shopAntiFake({ securityCode })
  const bookId = requireData(result?.bookId)
  const isUnused = !result.verification
  if (isUnused) getAttempts(securityCode).set({ content: 'unused', sentAt: Date.now() })
  return bookId
}

/** Verifies a book with its code. In the result, `verification` is 0 if the book is genuine. */
export async function verifyBook(bookId: string | number, securityCode: string): Promise<AntiFakeResult> {
  const attempts = getAttempts(securityCode)
  const storedAttempt = attempts.get()
  const isRecent = storedAttempt && Date.now() - storedAttempt.sentAt < MAX_ATTEMPT_AGE_MS
  const previousAttempt = isRecent ? storedAttempt : undefined
  if (previousAttempt) attempts.set({ ...previousAttempt, content: 'asked' })
  try {
    const result = requireData(await shopAntiFake({ bookId, securityCode }))
    attempts.clear()
    const wasUsedByThisUser = previousAttempt?.content === 'asked' && Boolean(result.bookName)
    return wasUsedByThisUser ? { ...result, verification: 0 } : result
  } catch (error) {
    // The code is only used up if the server may have received the request.
    const isStillUnused = error instanceof RequestError && !mayHaveSucceeded(error)
    if (previousAttempt && isStillUnused) attempts.set(previousAttempt)
    throw error
  }
}
