import { computed, ref, shallowRef, watch } from 'vue'
import { getPostCommentDraft, getReplyCommentDraft, postComment, replyComment } from '@/apis/circle'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import { ZarvicError } from '@/features/programme/errors'
import { earlyRows, newAmong, refusedFor, useWriter } from '@/habits'
import { writtenAt, type WrittenRow } from '@/services/posts/written'
import { markWords, REPLY_TO, type HomeworkCommentRow } from './comments'
import type { Discussion, DiscussionProps } from './useDiscussion'

export const LONGEST_COMMENT = 300

/** Comments and replies, each with its draft. */
export function useWriting({ commentId }: DiscussionProps, discussion: Discussion) {
  const { postId, post, root, muted, sheet, sheetError, act, admit } = discussion
  const chosen = shallowRef<HomeworkCommentRow>()
  /** What is answered; nothing for a comment on the homework. While the sheet is closed, what the bar at the foot answers. */
  const target = computed(() => (sheet.value === 'comment' && chosen.value) || root.value)
  /** There was a text before anybody typed. */
  const restored = ref(false)
  let draftId: number | undefined
  let wasBlank = false

  const replyFields = ({ kind, id, userId }: HomeworkCommentRow) => ({
    type: kind === 'reply' ? REPLY_TO.REPLY : REPLY_TO.COMMENT,
    commentId: commentId ?? id,
    replyId: id,
    toUserId: userId,
  })
  const place = () => ({
    postId: postId!,
    forumId: post.value!.forumId,
    commentId: target.value && (commentId ?? target.value.id),
  })
  function nameOfTarget() {
    if (!post.value) return undefined
    if (!target.value) return `comment:${postId}`
    const { type, replyId } = replyFields(target.value)
    return `reply:${type}:${replyId}`
  }

  const there = earlyRows(() => writtenAt(place()))

  const writer = useWriter({
    verb: '发送',
    about: nameOfTarget,
    async staged() {
      wasBlank = !text.value
      const silent = { ignoreToast: true }
      const found = await (target.value
        ? getReplyCommentDraft(replyFields(target.value), silent)
        : getPostCommentDraft({ postId }, silent))
      draftId = found?.commentId
      return found && { text: found.content, words: found.sensitiveWord }
    },
    ...newAmong<string, WrittenRow>({
      shown: there.shown,
      fetch: () => writtenAt(place()),
      key: ({ id }) => id,
      is: ({ mine, text }, sent) => mine && text?.trim() === sent,
    }),
    async send(content, signal) {
      sheetError.value = ''
      await admit()
      const words = { postId, forumId: post.value!.forumId, content }
      const options = { signal, ignoreToast: true }
      const answer = await (target.value
        ? replyComment({ ...replyFields(target.value), ...words }, options)
        : postComment({ ...words, compatibility: 1, commentId: draftId ?? '' }, options))
      if (answer === false) throw refusedFor()
      if (target.value && answer !== true) throw new RequestError('', { lost: true })
    },
    refused(refusal) {
      if (refusal.code !== RESPONSE_CODE.REFUSED_WORDS) return discussion.refused(refusal)
      refusal.told = true
      sheetError.value = '内容未发送，请检查并修改后重新发送'
    },
    done() {
      restored.value = false
      sheet.value = undefined
      void discussion.list.reload()
    },
  })
  const { text, refused, staged } = writer

  const marked = computed(() => markWords(text.value, refused.value?.words ?? []))
  watch(marked, ({ length }) => length && (sheetError.value = '内容未发送，请修改标红内容后重新发送'))
  watch(text, (typed) => {
    sheetError.value = ''
    if (!typed) restored.value = false
  })
  const noteRestored = () => (restored.value = text.value !== '')
  watch(() => nameOfTarget() !== undefined, noteRestored)
  watch(staged.data, (found) => wasBlank && found?.text === text.value && noteRestored())

  async function open(row?: HomeworkCommentRow) {
    if (muted.value) throw new ZarvicError('您已被禁言')
    if (await writeHomeworkBlacklistCheck()) throw new ZarvicError('当前账号无法留言，请联系助教或客服')
    chosen.value = row
    sheet.value = 'comment'
    noteRestored()
    void there.look()
  }

  return {
    writer,
    target,
    marked,
    restored,
    /** What stands in the bar at the foot. */
    bottomDraft: computed(() => (sheet.value === 'comment' ? '' : text.value)),
    write: (row?: HomeworkCommentRow) => post.value && act(() => open(row)),
    appendPhrase(phrase: string) {
      text.value = (text.value ? `${text.value}，${phrase}` : phrase).slice(0, LONGEST_COMMENT)
    },
  }
}
export type Writing = ReturnType<typeof useWriting>
