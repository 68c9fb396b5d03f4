import { getPostCommentDraft, getReplyCommentDraft, postComment, replyComment } from '@/apis/circle'
import type { Fields, RequestOptions } from '@/apis/http'
import { selectHomeworkStaging, submitLesson } from '@/apis/study'
import { earlyRows, newAmong, passVerdict, useWriter, type Staged, type Writer, type WriterOptions } from '@/habits'
import { WRITTEN_PAGE, writtenAt, type WrittenRow } from '@/services/posts/written'
import { sameWords } from '@/utils/text'

/** Somewhere to write: how the server takes a text there, and what it has of the member's already. */
export interface WritingPlace {
  /** Such as `comment:12`. */
  name: string
  staged(): Promise<Staged | null | undefined>
  send(text: string, signal: AbortSignal, draftId?: number): Promise<unknown>
  /** `WRITTEN_PAGE` rows or more may not be all. */
  written(): Promise<WrittenRow[]>
}

/** Under a post, or with `reply` at a comment or at one of its replies. */
export interface CommentPlace {
  postId: number
  forumId: number
  reply?: { type: number; commentId: number; replyId: number; toUserId: number }
}

/** A comment is answered with `false` where its words hold it back. Posts, messages and suggestions may get any answer. */
export function passWords<T>(answer: T): T {
  if (answer === false) passVerdict({ state: false })
  return answer
}

export function commentPlace({ postId, forumId, reply }: CommentPlace, options?: RequestOptions): WritingPlace {
  return {
    name: reply ? `reply:${reply.type}:${reply.replyId}` : `comment:${postId}`,
    async staged() {
      const found = await (reply
        ? getReplyCommentDraft({ ...reply }, options)
        : getPostCommentDraft({ postId }, options))
      return found && { text: found.content, words: found.sensitiveWord, id: found.commentId }
    },
    async send(content, signal, draftId) {
      const words = { postId, forumId, content }
      return passWords(
        await (reply
          ? replyComment({ ...reply, ...words }, { ...options, signal })
          : postComment({ ...words, compatibility: 1, commentId: draftId ?? '' }, { ...options, signal })),
      )
    },
    written: () => writtenAt({ postId, forumId, commentId: reply?.commentId }),
  }
}

/** About a lesson or a short video, where the server keeps it as homework. */
export const lessonPlace = (
  lesson: { pkId?: string | number; type: string },
  manner: Fields,
  written: WritingPlace['written'],
): WritingPlace => ({
  name: `message:${lesson.type}:${lesson.pkId}`,
  async staged() {
    const found = await selectHomeworkStaging(lesson)
    return { text: found?.homeworkContent, words: found?.sensitiveWord }
  },
  send: (content, signal) => submitLesson({ ...lesson, ...manner, content }, { signal }),
  written,
})

type Manner = Omit<WriterOptions<unknown, string[]>, 'about' | 'staged' | 'send' | 'before' | 'arrived'>

/** Writes comments, replies and messages, wherever they stand. `look` belongs to the opening of the box. */
export function useCommentWriter(place: () => WritingPlace | undefined, manner: Manner) {
  const written = () => place()!.written()
  const earlier = earlyRows(written)
  const writer: Writer = useWriter({
    ...manner,
    about: () => place()?.name,
    staged: () => place()!.staged(),
    send: (text, signal) => place()!.send(text, signal, writer.staged.data.value?.id),
    ...newAmong<string, WrittenRow>({
      shown: earlier.shown,
      fetch: written,
      size: WRITTEN_PAGE,
      key: ({ id }) => id,
      mine: ({ mine }) => mine,
      is: ({ text }, sent) => sameWords(text, sent),
    }),
  })
  return { writer, look: earlier.look }
}
