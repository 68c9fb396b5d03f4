import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { commentDetail, commentLike, postDetails, postLike } from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { getMyHomeworkDetail } from '@/apis/practice'
import type { CirclePostDetail } from '@/apis/records/circle'
import type { ZarvicRecordDetail } from '@/features/programme/classServices'
import { wordsOf, ZarvicError } from '@/features/programme/errors'
import { leadsToLogin } from '@/features/programme/routes'
import { idOf } from '@/features/programme/values'
import { useAction, usePaged } from '@/habits'
import { onReturn, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { onPostNews } from '@/services/posts/news'
import { CIRCLE_CODE } from '@/services/posts/post'
import { passPhone } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { listOf } from '@/utils/lists'
import { commentRow, countOf, flipped, isSet, replyRow, rootRow, type HomeworkCommentRow } from './comments'
import type { RecordKeys } from './scope'

export interface DiscussionProps {
  model: ZarvicRecordDetail
  keys: RecordKeys
  /** The comment whose thread is shown. */
  commentId?: number
  authorize(): Promise<ZarvicRecordDetail>
  /** The sheet that was open when the discussion was taken away, which every return builds anew. */
  opened: OpenSheet
}
export interface OpenSheet {
  kind?: 'comment' | 'fish' | 'management'
  /** What was being answered. */
  row?: HomeworkCommentRow
}

export const NOT_READY = '作业互动数据暂未就绪'
export const COMMENT_GONE = '原评论已删除或不可查看'
const HOMEWORK_GONE = '作业已删除或不可查看'
const GONE: Record<number, string> = { 30002: HOMEWORK_GONE, 30003: HOMEWORK_GONE, 30004: COMMENT_GONE }
const REPLY_GONE = 30005
export const isGone = (error: unknown) => codeOf(error) === REPLY_GONE || codeOf(error) in GONE
const PRAISE = { GIVE: 1, TAKE_BACK: 2 }

const codeOf = (error: unknown) => (error instanceof RequestError && error.code) || 0

/** A homework's post with its comments, or one comment with its replies, and the checks that every action passes. */
export function useDiscussion({ model, keys, commentId, authorize }: DiscussionProps) {
  const postId = model.circlePostId
  const post = shallowRef<CirclePostDetail>()
  const root = shallowRef<HomeworkCommentRow>()
  const muted = ref(false)
  const fishCount = ref(0)
  /** Why nothing is left to show. */
  const gone = ref('')
  /** One sheet is open at a time. */
  const sheet = ref<OpenSheet['kind']>()
  const sheetError = ref('')
  let left = false
  onScopeDispose(() => (left = true))

  async function guard() {
    if (gone.value) throw new ZarvicError(gone.value)
    if (!isLoggedIn()) throw new ZarvicError('请先登录')
    if ((await authorize()).circlePostId !== postId) throw new ZarvicError('作业关联已更新，请重新进入')
    if (left) throw new ZarvicError('页面已离开')
  }

  function noteGone(error: unknown) {
    const words = GONE[codeOf(error)]
    if (!words) return
    gone.value = words
    sheet.value = undefined
  }

  async function readPost(paging: object) {
    const found = await postDetails({ postId, practiceHomeId: keys.recordId, ...paging })
    if (!found?.forumId) throw new ZarvicError(NOT_READY)
    return found
  }

  async function readThread(forumId: number, paging: object) {
    const found = await commentDetail({ commentId, postId, forumId, ...paging })
    if (!Array.isArray(found?.list)) throw new ZarvicError('评论暂时无法加载')
    return found
  }

  /** The count is an extra: the discussion stands without it. */
  async function countFish(isLatest: () => boolean) {
    const found = await getMyHomeworkDetail({ homeworkId: keys.recordId }, { ignoreToast: true }).catch(() => undefined)
    if (found && isLatest()) fishCount.value = countOf(found.collectFishCount)
  }

  /** The record has come with the page just now: its first comments don't wait for it once more. */
  let fresh = true
  const list = usePaged<HomeworkCommentRow>({
    async load({ page, size, isLatest }) {
      const paging = { currentPage: page, pageSize: size }
      try {
        if (!fresh) await guard()
        fresh = false
        const detail = (commentId && page > 1 && post.value) || (await readPost(paging))
        const thread = commentId ? await readThread(detail.forumId, paging) : undefined
        if (!isLatest()) return []
        post.value = detail
        root.value = thread && rootRow(commentId!, thread)
        muted.value = isSet(detail.isKeepSilence) || isSet(thread?.isMute)
        if (!thread && page === 1) void countFish(isLatest)
        return thread ? listOf(thread.list).map(replyRow) : listOf(detail.circleCommentList).map(commentRow)
      } catch (error) {
        if (isLatest()) noteGone(error)
        throw error
      }
    },
    key: ({ id }) => id,
    size: 20,
    inTurn: true,
    now: Boolean(postId),
  })

  // A thread or a classmate may have been answered meanwhile.
  onReturn(() => postId && !list.busy.value && list.reload())
  onPostNews((id, { without }) => id === postId && without && !commentId && list.remove(without))

  /** Passed before anything is written, and before its sheet opens. */
  async function admit() {
    await guard()
    if (!passPhone()) throw new ZarvicError('请先绑定手机号')
  }

  /** What a refusal means for the discussion; its words go into the open sheet, else into a toast. */
  function refused(error: unknown) {
    if (error instanceof RequestError && leadsToLogin(error)) return
    const closes = codeOf(error) === REPLY_GONE
    if (sheet.value && !closes) sheetError.value = wordsOf(error)
    else toast(wordsOf(error))
    noteGone(error)
    if (!closes) return
    sheet.value = undefined
    void list.reload()
  }

  async function guarded(action: () => unknown) {
    sheetError.value = ''
    try {
      await admit()
      await action()
    } catch (error) {
      if (!left && !(error instanceof RequestError && error.handled)) refused(error)
    }
  }
  /** The sheets open one at a time. */
  const act = useAction(guarded)

  const postLikes = computed(() => ({ liked: isSet(post.value?.isLike), likes: countOf(post.value?.praiseCount) }))

  async function toggleLike(row?: HomeworkCommentRow) {
    const { forumId, postUserId } = post.value!
    const now = flipped(row ?? postLikes.value)
    const silent = { ignoreToast: true }
    const asked = row
      ? commentLike(
          {
            state: now.liked,
            commentId: commentId ?? row.id,
            replyId: row.kind === 'reply' ? row.id : undefined,
            byPraiseId: row.userId,
            forumId,
            postId,
          },
          silent,
        )
      : postLike(
          {
            postId,
            isPraise: now.liked ? PRAISE.GIVE : PRAISE.TAKE_BACK,
            byPraiseId: postUserId,
            forumId,
          },
          silent,
        )
    // Of a like whose answer was lost the server says that it is there.
    const answer = await asked.catch((error) => {
      if (codeOf(error) !== (now.liked ? CIRCLE_CODE.ALREADY_LIKED : CIRCLE_CODE.NOT_LIKED)) throw error
    })
    if (answer === false) throw new ZarvicError('点赞状态未能更新，请刷新后重试')
    if (row && row.kind !== 'root') return list.update(row.id, now)
    if (row) root.value = { ...row, ...now }
    else post.value = { ...post.value!, isLike: now.liked, praiseCount: now.likes }
    if (list.busy.value) void list.reload() // what is on its way was asked for earlier
  }
  const like = useAction((row?: HomeworkCommentRow) => guarded(() => toggleLike(row)), {
    row: (row) => row && `${row.kind}${row.id}`,
  })

  const aside = useAction(guarded)
  return {
    postId,
    post,
    root,
    list,
    muted,
    fishCount,
    gone,
    sheet,
    sheetError,
    postLikes,
    act,
    admit,
    refused,
    /** For what needn't wait for another action. */
    aside,
    canModerate: computed(() => isSet(post.value?.isCaretaker)),
    like: (row?: HomeworkCommentRow) => post.value && like(row),
    openMember: (id: unknown) =>
      idOf(id) && aside(() => push('pages/cycle/personalInfo/PersonalInfo', { id: idOf(id) })),
  }
}
export type Discussion = ReturnType<typeof useDiscussion>
