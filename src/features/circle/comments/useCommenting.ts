import { computed, shallowRef } from 'vue'
import { getPostCommentDraft, getReplyCommentDraft, postComment, replyComment } from '@/apis/circle'
import { earlyRows, newAmong, useAction, useWriter } from '@/habits'
import { passBlacklist } from '@/services/posts/blacklist'
import { writtenAt, type WrittenRow } from '@/services/posts/written'
import { passGate } from '@/store/gate'
import { passMute } from '../people'
import type { Refusals } from './refusals'

/** What is answered: the post, or with `reply` a comment or one of its replies. */
export interface CommentTarget {
  postId: number
  forumId: number
  reply?: { type: number; commentId: number; replyId: number; toUserId: number }
  placeholder: string
  /** The post asks for help. */
  isSeek?: boolean
  sent(text: string): unknown
}

const nameOf = ({ postId, reply }: CommentTarget) =>
  reply ? `reply:${reply.type}:${reply.replyId}` : `comment:${postId}`

const rowsAt = ({ postId, forumId, reply }: CommentTarget) =>
  writtenAt({ postId, forumId, commentId: reply?.commentId })

/** Writing comments and replies on a page; `CommentBox` draws it. */
export function useCommenting(refusals: Pick<Refusals, 'ofRow'>, muted: () => unknown) {
  const target = shallowRef<CommentTarget>()
  /** The server's draft has a number that goes back with the comment. */
  let draftId: number | undefined
  const known = earlyRows(() => rowsAt(target.value!))

  async function staged() {
    const { postId, reply } = target.value!
    const found = await (reply ? getReplyCommentDraft({ ...reply }) : getPostCommentDraft({ postId }))
    draftId = found?.commentId
    return found && { text: found.content, words: found.sensitiveWord }
  }

  function post(content: string, signal: AbortSignal) {
    const { postId, forumId, reply } = target.value!
    return reply
      ? replyComment({ ...reply, content, postId, forumId }, { signal })
      : postComment({ postId, content, forumId, compatibility: 1, commentId: draftId ?? '' }, { signal })
  }

  const writer = useWriter({
    verb: '发送',
    about: () => target.value && nameOf(target.value),
    staged,
    ...newAmong<string, WrittenRow>({
      shown: known.shown,
      fetch: () => rowsAt(target.value!),
      key: ({ id }) => id,
      is: ({ mine, text }, sent) => mine && text?.trim() === sent,
    }),
    send: (text, signal) => refusals.ofRow(post(text, signal)),
    done(text) {
      const to = target.value!
      target.value = undefined
      to.sent(text)
    },
  })

  const open = useAction(async (wanted: CommentTarget) => {
    if (!passGate() || !passMute(muted()) || !(await passBlacklist())) return
    target.value = wanted
    void known.look()
  })
  const close = () => {
    target.value = undefined
  }

  /** For `<CommentBox v-bind="sheet" @close="close" />`. */
  const sheet = computed(() => ({
    show: Boolean(target.value),
    writer,
    title: target.value?.isSeek ? '帮助TA' : '评论',
    placeholder: target.value?.placeholder,
  }))
  return { sheet, open, close, writer }
}
