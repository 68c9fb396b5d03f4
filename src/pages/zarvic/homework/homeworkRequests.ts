/** Loads and saves the server's draft of homework, and submits homework. */

import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getHomeworkDraft, saveHomework, saveHomeworkDraft } from '@/apis/programme'
import type { ServerDraft } from '@/composables'
import { getHomeworkFields } from '@/features/programme/homework/ownHomework'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { toList } from '@/utils/lists'

/** In characters, without the whitespace at both ends. */
export const MIN_HOMEWORK_LENGTH = 100
export const MAX_HOMEWORK_LENGTH = 5000

export async function loadServerDraft(scope: ZarvicRouteScope): Promise<ServerDraft> {
  const response = await getHomeworkDraft({
    ...getHomeworkFields(scope),
    activiteId: scope.activityId, // the spelling of this endpoint
  })
  return {
    text: String(response?.homeworkDraft ?? '').slice(0, MAX_HOMEWORK_LENGTH),
    sensitiveWords: toList(response?.sensitiveWord).filter((word) => word && typeof word === 'string'),
  }
}

export const saveServerDraft = (scope: ZarvicRouteScope, content: string) =>
  saveHomeworkDraft(createRequestFields(scope, content))

/** Submits the text. Rejects if the server doesn't accept it. */
export async function submitHomework(scope: ZarvicRouteScope, content: string, signal: AbortSignal) {
  const response = await saveHomework(createRequestFields(scope, content), { signal, ignoreToast: true })
  // The response has a message only if the server has rejected words in the text. After an error with this code,
  // `useTextSubmission` finds the words in the server's draft.
  if (response?.message) {
    throw new RequestError(response.message, 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS, needsNoMessage: true })
  }
}

const createRequestFields = (scope: ZarvicRouteScope, content: string) => ({
  ...getHomeworkFields(scope),
  activityId: scope.activityId,
  content,
  postRight: 1, // Submitted homework also appears in the learning circle. The server expects this for drafts, too.
})
