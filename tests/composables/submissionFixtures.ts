import { expect, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { createNewRowCheck, useSubmission } from '@/composables'
import { feedback } from '@/platform/feedback'
import { runInPage } from '../support/runInPage'

/** Creates the error for a lost response, after which the app doesn't know whether the server has received the request. */
export const createLostResponse = () => new RequestError('网络异常', 'responseLost')

export const RESULT_UNKNOWN = '网络异常，暂时不知道是否提交成功，请稍后再试'

export function resetPhone() {
  localStorage.clear()
  feedback.toast = undefined
  feedback.dialogs.length = 0
}

/** Waits until exactly one dialog is open, and presses a button in it. */
export async function answerDialog(button: 'confirm' | 'cancel') {
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].close({ confirmed: button === 'confirm', value: '' })
}

type SendOutcome = 'ok' | 'responseLost' | 'requestLost'

/** A server that has one comment. The calls of `addComment` have the given outcomes in turn, and then always succeed. */
export function createCommentServer(...outcomes: SendOutcome[]) {
  const comments = [{ id: 1, text: '加油' }]
  return {
    comments,
    async addComment(text: string) {
      const outcome = outcomes.shift() ?? 'ok'
      if (outcome !== 'requestLost') comments.push({ id: comments.length + 1, text })
      if (outcome !== 'ok') throw createLostResponse()
    },
    loadComments: vi.fn(async () => [...comments]),
  }
}

/** A form for comments. `openPage` opens a new page with it. */
export function createCommentForm(server: ReturnType<typeof createCommentServer>, { hasDraft = true } = {}) {
  const onSuccess = vi.fn()
  const removeFromDraft = vi.fn()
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
