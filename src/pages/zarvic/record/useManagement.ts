import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import {
  commentDetail,
  deleteCirclePost,
  deleteCircleReply,
  deleteSecondComment,
  operationPost,
  postChoicenessOperate,
  postDetails,
} from '@/apis/circle'
import type { RecordType } from '@/apis/records/programme'
import { useHandIn } from '@/habits'
import { onTitleButton, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { tellOfPost } from '@/services/posts/news'
import { repliesTo } from '@/services/posts/written'
import type { HomeworkCommentRow } from './comments'
import { COMMENT_GONE, isGone, type Discussion } from './useDiscussion'

type Measure = 'feature' | 'hide' | 'delete'
const REMOVAL = { delete: 0, hide: 1 }
const FEATURING = { MARK: 1, UNMARK: 2 }
const VIEWER_IS_AUTHOR = 0
const HIDING = {
  作业: '屏蔽后，普通学员将无法查看该作业及互动。',
  评论: '屏蔽后，该评论及其回复将不再对普通学员显示。',
  回复: '屏蔽后，该回复将不再对普通学员显示。',
}
const POINTS_GO = '删除后，本课没有其他已交作业时会扣回提交积分，并可重新填写提交；其他独立奖励保留。请谨慎操作。'

/** What authors and moderators may do to the homework, a comment or a reply. */
export function useManagement(
  discussion: Discussion,
  recordType: RecordType,
  removed: (what: 'homework' | 'thread') => void,
) {
  const { postId, post, root, gone, sheet, sheetError, canModerate, admit } = discussion
  /** Nothing for the homework itself. */
  const item = shallowRef<HomeworkCommentRow>()
  /** The measure that waits for its confirmation. */
  const measure = ref<Measure>()
  const wroteHomework = computed(() => post.value?.attentionType === VIEWER_IS_AUTHOR)
  const own = computed(() => item.value?.own ?? wroteHomework.value)
  const featured = computed(() => post.value?.picked === 1)
  const noun = computed(() => (!item.value ? '作业' : item.value.kind === 'reply' ? '回复' : '评论'))

  const badge = computed(() => [own.value && '作者本人', canModerate.value && '管理权限'].filter(Boolean).join(' · '))
  const menu = computed(() => {
    const entries: Array<{ id: Measure; offered: boolean; text: string; hint: string }> = [
      {
        id: 'feature',
        offered: canModerate.value && !item.value,
        text: featured.value ? '取消精选' : '精选作业',
        hint: '管理权限',
      },
      { id: 'hide', offered: canModerate.value, text: `屏蔽${noun.value}`, hint: '仅管理可见' },
      { id: 'delete', offered: own.value, text: `删除${noun.value}`, hint: '仅本人' },
    ]
    return entries.filter(({ offered }) => offered)
  })
  const confirmation = computed(() => {
    const costsPoints = !item.value && recordType !== 'REFRAME_TRAINING'
    const texts = {
      feature: { title: '设为精选作业？', description: '精选后，该作业将显示精选标识。', button: '确认精选' },
      hide: { title: `确认屏蔽该${noun.value}？`, description: HIDING[noun.value], button: '确认屏蔽' },
      delete: {
        title: `确认删除该${noun.value}？`,
        description: costsPoints ? POINTS_GO : '删除后无法恢复，请谨慎操作。',
        button: '确认删除',
      },
    }
    return measure.value && texts[measure.value]
  })

  function manage(row?: HomeworkCommentRow) {
    item.value = row
    measure.value = undefined
    sheetError.value = ''
    sheet.value = 'management'
  }

  interface Order {
    what: Measure
    row?: Pick<HomeworkCommentRow, 'kind' | 'id'>
    /** For featuring: on or off. */
    mark: boolean
  }

  function carryOut({ what, row, mark }: Order): Promise<unknown> {
    if (what === 'feature') return postChoicenessOperate({ postId, type: mark ? FEATURING.MARK : FEATURING.UNMARK })
    const type = REMOVAL[what]
    if (row?.kind === 'reply') return deleteSecondComment({ replyId: row.id, postId, type })
    if (row) return deleteCircleReply({ commentId: row.id, type })
    return what === 'delete' ? deleteCirclePost({ postId, forumId: post.value!.forumId }) : operationPost({ postId })
  }

  /** Whether it stands as ordered by now. What is gone already went with a call whose answer was lost. */
  async function isDone({ what, row, mark }: Order) {
    const place = { postId: postId!, forumId: post.value!.forumId }
    if (row?.kind === 'reply') {
      const left = await repliesTo({ ...place, commentId: root.value!.id })
      return !left.some(({ replyId }) => replyId === row.id)
    }
    const first = { ...place, currentPage: 1, pageSize: 1 }
    const silent = { ignoreToast: true }
    try {
      if (row) await commentDetail({ ...first, commentId: row.id }, silent)
      else if ((await postDetails(first, silent)).picked === Number(mark)) return what === 'feature'
      return false
    } catch (error) {
      if (isGone(error)) return what !== 'feature'
      throw error
    }
  }

  function showDone({ what, row, mark }: Order) {
    sheet.value = undefined
    if (what === 'feature') {
      post.value = { ...post.value!, picked: Number(mark) }
      return toast(mark ? '已设为精选' : '已取消精选', undefined, 'success')
    }
    toast(`已${what === 'delete' ? '删除' : '屏蔽'}${noun.value}`, undefined, 'success')
    if (!row) return removed('homework')
    if (row.kind === 'reply') discussion.list.remove(row.id)
    else tellOfPost(postId!, { without: row.id })
    if (row.kind !== 'root') return void discussion.list.reload()
    gone.value = COMMENT_GONE
    removed('thread')
  }

  const run = useHandIn({
    verb: '处理',
    single: true, // done twice is done once
    async send(order: Order) {
      sheetError.value = ''
      await admit()
      await carryOut(order)
    },
    arrived: isDone,
    refused: discussion.refused,
    done: showDone,
  })
  function start(what: Measure) {
    const row = item.value && { kind: item.value.kind, id: item.value.id }
    return run({ what, row, mark: !featured.value })
  }

  const { options } = usePage()
  const available = computed(() => !gone.value && !root.value && (wroteHomework.value || canModerate.value))
  watch(available, (now) => (options.buttons = now ? [{ text: '⋯', fontSize: 22, width: 52 }] : []))
  onScopeDispose(() => (options.buttons = []))
  onTitleButton(() => available.value && manage())

  return {
    measure,
    badge,
    menu,
    confirmation,
    manage,
    running: run.running,
    select(chosen: Measure) {
      if (chosen === 'feature' && featured.value) void start(chosen)
      else measure.value = chosen
    },
    confirm: start,
  }
}
export type Management = ReturnType<typeof useManagement>
