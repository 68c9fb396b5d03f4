import { computed, ref, shallowRef, watch } from 'vue'
import { getPostCommentDraft, getReplyCommentDraft, postComment, replyComment } from '@/apis/circle'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import type { CircleDraft } from '@/apis/records/circle'
import { ZarvicError } from '@/features/programme/errors'
import { textOf } from '@/features/programme/values'
import { CIRCLE_CODE } from '@/services/posts/post'
import { listOf } from '@/utils/lists'
import { REPLY_TO, type HomeworkCommentRow } from './comments'
import { draftSlot, LONGEST_COMMENT, markWords, readCommentDraft, saveCommentDraft, type DraftScope } from './drafts'
import { codeOf, type Discussion, type DiscussionProps } from './useDiscussion'

/** Comments and replies, each with its draft. */
export function useWriting({ model, keys, commentId, drafts }: DiscussionProps, discussion: Discussion) {
  const { postId, post, root, sheet, sheetError, act } = discussion
  const scope: DraftScope = [keys.activityId, model.myStudentId, keys.recordId]
  /** What is answered; nothing for a comment on the homework. */
  const target = shallowRef<HomeworkCommentRow>()
  const slot = computed(() => draftSlot(commentId, target.value))
  const refusedWords = shallowRef<unknown[]>([])
  const restored = ref(false)
  let draftId: number | undefined
  /** Counts openings and sendings: the server's draft speaks of the one that asked for it. */
  let turn = 0

  const text = computed({
    get: () => drafts[slot.value] ?? '',
    set(typed) {
      drafts[slot.value] = typed
      if (!typed) restored.value = false
      sheetError.value = saveCommentDraft(scope, slot.value, typed) ? '' : '本机草稿保存失败，请保留内容后重试'
    },
  })
  const marked = computed(() => markWords(text.value, refusedWords.value))

  function restoreLocal(at: string) {
    const kept = readCommentDraft(scope, at)
    if (kept !== undefined) drafts[at] = kept
    restored.value = Boolean(drafts[at])
  }
  /** The server's draft only fills a slot in which nothing was ever typed. */
  function offer(at: string, draft?: CircleDraft | null) {
    if (at in drafts || !draft?.content) return
    drafts[at] = draft.content
    restored.value = true
  }

  const bottomSlot = draftSlot(commentId)
  restoreLocal(bottomSlot)
  watch(
    post,
    async () => {
      if (!commentId)
        offer(bottomSlot, await getPostCommentDraft({ postId }, { ignoreToast: true }).catch(() => undefined))
    },
    { once: true },
  )

  const replyFields = ({ kind, id, userId }: HomeworkCommentRow) => ({
    type: kind === 'reply' ? REPLY_TO.REPLY : REPLY_TO.COMMENT,
    commentId: commentId ?? id,
    replyId: id,
    toUserId: userId,
  })

  /** The server keeps a refused text together with the words that it was refused for. */
  async function consultServerDraft() {
    const mine = ++turn
    const draft = await (
      target.value ? getReplyCommentDraft(replyFields(target.value)) : getPostCommentDraft({ postId })
    ).catch(() => undefined)
    if (mine !== turn || sheet.value !== 'comment') return
    offer(slot.value, draft)
    draftId = draft?.commentId ?? draftId
    if (textOf(draft?.content) !== text.value.trim()) return
    refusedWords.value = listOf(draft?.sensitiveWord)
    if (marked.value.length) sheetError.value = '内容未发送，请修改标红内容后重新发送'
  }

  async function open(row?: HomeworkCommentRow) {
    if (discussion.muted.value) throw new ZarvicError('您已被禁言')
    if (await writeHomeworkBlacklistCheck()) throw new ZarvicError('当前账号无法留言，请联系助教或客服')
    target.value = row ?? root.value
    draftId = undefined
    refusedWords.value = []
    restoreLocal(slot.value)
    sheet.value = 'comment'
    void consultServerDraft() // the writer doesn't wait for it
  }

  async function publish() {
    turn++
    const words = { postId, forumId: post.value!.forumId, content: text.value.trim() }
    const answer = await (
      target.value
        ? replyComment({ ...replyFields(target.value), ...words })
        : postComment({ ...words, compatibility: 1, commentId: draftId ?? '' })
    ).catch((error) => {
      if (codeOf(error) === CIRCLE_CODE.REFUSED_WORDS) return false
      throw error
    })
    if (answer === false) {
      saveCommentDraft(scope, slot.value, text.value)
      sheetError.value = '内容未发送，请检查并修改后重新发送'
      return void consultServerDraft()
    }
    if (target.value && answer !== true) throw new ZarvicError('暂时无法确认发送结果，请保留内容后重试')
    text.value = ''
    sheet.value = undefined
    void discussion.list.reload()
  }

  return {
    target,
    text,
    marked,
    restored,
    bottomDraft: computed(() => drafts[bottomSlot] ?? ''),
    write: (row?: HomeworkCommentRow) => post.value && act(() => open(row)),
    send: () => act(publish),
    appendPhrase(phrase: string) {
      text.value = (text.value ? `${text.value}，${phrase}` : phrase).slice(0, LONGEST_COMMENT)
    },
  }
}
export type Writing = ReturnType<typeof useWriting>
