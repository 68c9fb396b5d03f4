/** For tests of composables that submit something: `useSubmission` and `useTextSubmission`. */

import { expect, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { createNewRowCheck, useSubmission } from '@/composables'
import { feedback } from '@/platform/feedback'
import { runInPage } from '../support/runInPage'

/**
 * Creates the error for a lost response, after which the app doesn't know whether the server has received the request.
 */
export const createLostResponseError = () => new RequestError('网络异常', 'responseLost')

export const RESULT_UNKNOWN_MESSAGE = '网络异常，暂时不知道是否提交成功，请稍后再试'

export function resetStorageAndFeedback() {
  localStorage.clear()
  feedback.toast = undefined
  feedback.dialogs.length = 0
}

/** Waits until exactly one dialog is open, and presses a button in it. */
export async function answerDialog(button: 'confirm' | 'cancel') {
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].close({ confirmed: button === 'confirm', value: '' })
}

/**
 * - `responseLost`: the comment reaches the server, but the response gets lost.
 * - `requestLost`: the comment doesn't reach the server. The app gets the same error, and can't tell the two apart.
 */
type SendOutcome = 'ok' | 'responseLost' | 'requestLost'

export const EXISTING_TEXT = '加油'

/**
 * A server that has one comment. The calls of `addComment` have the given outcomes in turn, and then always succeed.
 */
export function createCommentServer(...outcomes: SendOutcome[]) {
  const comments = [{ id: 1, text: EXISTING_TEXT }]
  return {
    comments,
    /** The texts that the server has received since it was created. */
    getNewTexts: () => comments.slice(1).map(({ text }) => text),
    async addComment(text: string) {
      const outcome = outcomes.shift() ?? 'ok'
      if (outcome !== 'requestLost') comments.push({ id: comments.length + 1, text })
      if (outcome !== 'ok') throw createLostResponseError()
    },
    /** The app calls this to find out whether a comment has arrived. */
    loadComments: vi.fn(async () => [...comments]),
  }
}
type CommentServer = ReturnType<typeof createCommentServer>

/** Makes the app's next check for a lost comment fail. */
export const failNextCheck = (server: CommentServer) =>
  server.loadComments.mockRejectedValueOnce(createLostResponseError())

/** Creates a form for comments. `openPage` opens a new page with this form. */
export function createCommentForm(server: CommentServer, { hasDraft = true } = {}) {
  const onSuccess = vi.fn()
  const removeFromDraft = vi.fn()
  // Reopened pages still know only these comments. To see later ones, the app has to check the server.
  const commentsBefore = [...server.comments]
  const openPage = () =>
    runInPage(() =>
      useSubmission({
        draft: hasDraft ? { getKey: () => 'comment:1', removeSent: removeFromDraft } : undefined,
        send: (text: string) => server.addComment(text),
        lostResponseCheck: createNewRowCheck({
          getRowsBefore: () => commentsBefore,
          fetchRows: () => server.loadComments(),
          getKey: ({ id }) => id,
          matches: (comment, text: string) => comment.text === text,
        }),
        onSuccess,
      }),
    )
  return { onSuccess, removeFromDraft, openPage }
}
