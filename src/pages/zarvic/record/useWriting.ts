import { computed, ref, shallowRef, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import { commentPlace, useCommentWriter, type WritingPlace } from '@/components/writing/useCommentWriter'
import { justWritten } from '@/features/circle/comments/justWritten'
import { ZarvicError } from '@/features/programme/errors'
import { useOldDrafts } from '@/features/programme/oldDrafts'
import { commentsOn, repliesTo } from '@/services/posts/written'
import { commentRow, markWords, REPLY_TO, replyRow, type HomeworkCommentRow } from './comments'
import type { Discussion, DiscussionProps } from './useDiscussion'

export const LONGEST_COMMENT = 300

/** Comments and replies, each with its draft. `bringUp` shows the row that was just written. */
export function useWriting(
  { model, keys, commentId }: DiscussionProps,
  discussion: Discussion,
  bringUp: (rowId: number) => unknown,
) {
  const { postId, post, root, list, muted, sheet, sheetError, act, admit } = discussion
  const chosen = shallowRef<HomeworkCommentRow>()
  /** What is answered; nothing for a comment on the homework. While the sheet is closed, what the bar at the foot answers. */
  const target = computed(() => (sheet.value === 'comment' && chosen.value) || root.value)
  /** There was a text before anybody typed. */
  const restored = ref(false)
  let wasBlank = false

  const replyTo = ({ kind, id, userId }: HomeworkCommentRow) => ({
    type: kind === 'reply' ? REPLY_TO.REPLY : REPLY_TO.COMMENT,
    commentId: commentId ?? id,
    replyId: id,
    toUserId: userId,
  })
  const place = computed((): WritingPlace | undefined => {
    if (!post.value) return undefined
    const reply = target.value && replyTo(target.value)
    const comment = commentPlace({ postId: postId!, forumId: post.value.forumId, reply }, { ignoreToast: true })
    return {
      ...comment,
      staged() {
        wasBlank = !text.value
        return comment.staged()
      },
      async send(...words) {
        sheetError.value = ''
        await admit()
        const answer = await comment.send(...words)
        if (reply && typeof answer !== 'boolean') throw new RequestError('', { lost: true })
        return answer
      },
    }
  })

  async function everyRow() {
    const at = { postId: postId!, forumId: post.value!.forumId }
    return commentId
      ? (await repliesTo({ ...at, commentId })).map(replyRow)
      : (await commentsOn(postId!)).map(commentRow)
  }
  async function showWritten() {
    const own = await justWritten(list, everyRow)
    if (own) await bringUp(own.id)
  }

  const { writer, look } = useCommentWriter(() => place.value, {
    verb: '发送',
    refused(refusal) {
      if (refusal.code !== RESPONSE_CODE.REFUSED_WORDS) return discussion.refused(refusal)
      refusal.told = true
      sheetError.value = '内容未发送，请检查并修改后重新发送'
    },
    done() {
      restored.value = false
      const isRow = commentId || !target.value // a comment's answers stand with it
      sheet.value = undefined
      void (isRow ? showWritten() : list.reload())
    },
  })
  const { text, refused, staged } = writer
  const takeOldDraft = useOldDrafts()

  function oldDraft(): string {
    const { kind, id } = target.value ?? {}
    const slot = commentId ? `reply:${commentId}:${kind === 'reply' ? id : 0}` : id ? `comment:${id}` : 'post'
    const key = `zv-homework-draft:${keys.activityId}:${model.myStudentId}:${keys.recordId}:${slot}`
    return takeOldDraft<{ content?: string }>(key)?.content ?? ''
  }

  const marked = computed(() => markWords(text.value, refused.value?.words ?? []))
  watch(marked, ({ length }) => length && (sheetError.value = '内容未发送，请修改标红内容后重新发送'))
  watch(text, (typed) => {
    sheetError.value = ''
    if (!typed) restored.value = false
  })
  function noteRestored() {
    text.value ||= oldDraft()
    restored.value = text.value !== ''
  }
  watch(() => place.value !== undefined, noteRestored)
  watch(staged.data, (found) => wasBlank && found?.text === text.value && noteRestored())

  async function open(row?: HomeworkCommentRow) {
    if (muted.value) throw new ZarvicError('您已被禁言')
    if (await writeHomeworkBlacklistCheck()) throw new ZarvicError('当前账号无法留言，请联系助教或客服')
    chosen.value = row
    sheet.value = 'comment'
    noteRestored()
    void look()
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
