import { shallowRef } from 'vue'
import { getPostCommentDraft, getReplyCommentDraft, postComment, replyComment } from '@/apis/circle'
import type { CircleDraft } from '@/apis/records/circle'
import { useAction } from '@/habits'
import { passBlacklist } from '@/services/posts/blacklist'
import { passGate } from '@/store/gate'
import { passMute } from '../people'
import type { Refusals } from './refusals'
import { useUnsent } from './useUnsent'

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

const keyOf = ({ reply }: CommentTarget) => (reply ? `${reply.type} ${reply.replyId}` : 'post')

const draftOf = ({ postId, reply }: CommentTarget) =>
  reply ? getReplyCommentDraft({ ...reply }) : getPostCommentDraft({ postId })

const post = ({ postId, forumId, reply }: CommentTarget, content: string, draft?: CircleDraft | null) =>
  reply
    ? replyComment({ ...reply, content, postId, forumId })
    : postComment({ postId, content, forumId, compatibility: 1, commentId: draft?.commentId ?? '' })

/** Writing comments and replies on a page; `CommentBox` draws it. */
export function useCommenting(refusals: Pick<Refusals, 'ofRow'>, muted: () => unknown) {
  const { target, text, close, closeFor, taken } = useUnsent(keyOf)
  const refused = shallowRef<{ text: string; words?: string[] | null }>()
  let draft: CircleDraft | null | undefined

  async function fetchDraft(opened: CommentTarget) {
    const found = await draftOf(opened).catch(() => undefined)
    if (target.value !== opened) return
    draft = found
    if (!found?.content) return
    if (!text.value.trim()) text.value = found.content
    if (found.sensitiveWord?.length && text.value.trim() === found.content.trim())
      refused.value = { text: found.content, words: found.sensitiveWord }
  }

  const open = useAction(async (wanted: CommentTarget) => {
    if (!passGate() || !passMute(muted()) || !(await passBlacklist())) return
    refused.value = draft = undefined
    target.value = wanted
    void fetchDraft(wanted)
  })

  const send = useAction(async () => {
    const to = target.value
    const content = text.value.trim()
    if (!to || !content) return
    try {
      await refusals.ofRow(post(to, content, draft))
      taken(to)
      to.sent(content)
    } finally {
      closeFor(to)
    }
  })

  return { target, text, refused, open, close, send }
}
