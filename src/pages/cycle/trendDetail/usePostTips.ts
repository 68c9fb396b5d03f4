import { computed } from 'vue'
import type { CircleComment, Tipper } from '@/apis/records/circle'
import { useTip } from '@/features/circle/tips/useTip'
import { queryOf, routeText, usePage } from '@/navigation'
import { POST_PAGE } from '@/services/posts/post'
import type { OpenPost } from './usePost'

const RESOURCE_TYPES = { post: 1, comment: 2 } as const
type Thanked = keyof typeof RESOURCE_TYPES
/** The order's `byUserStatus`. */
const THANKED = { MEMBER: 1, NOBODY: 2 } as const

/** Thanking the author of the open post, or the writer of a comment. */
export function usePostTips({ postId, post, comments, change }: OpenPost) {
  const { promoteId } = usePage().query
  const tip = useTip('postTip', {
    target: () => routeText({ path: POST_PAGE, query: queryOf({ postId, promoteId }) }),
    given(item) {
      if (item?.product.kind === 'post') change({ alreadyGratitude: true })
      else if (item) comments.update(item.product.id, { alreadyGratitude: true })
      void comments.reload()
    },
  })

  function open(kind: Thanked, id: number, byUserId?: number, picture?: string, tippers?: Tipper[] | null) {
    const fields = { resourceId: id, resourceType: RESOURCE_TYPES[kind] }
    const byUserStatus = Number(byUserId) > 0 ? THANKED.MEMBER : THANKED.NOBODY
    return tip.open({
      product: { kind, id, name: '感恩' },
      fields,
      order: { byUserId, byUserStatus, forumId: post.value?.forumId },
      picture,
      notice: { path: 'pages/cycle/cycleThankfulNotice/CycleThankfulNotice', query: fields },
      tips: tippers?.length,
    })
  }

  return {
    tip,
    tippable: computed(() => Number(post.value?.gratitudeStatus) === 1),
    /** Where the hearts rise just now. */
    hearts: computed(() => tip.hearts.value && (tip.item.value?.product.kind ?? 'post')),
    thankAuthor: () =>
      open('post', postId, post.value?.attentionUseId, post.value?.authorHead, post.value?.gratitudeVOList),
    thankWriter: (row: CircleComment) =>
      open('comment', row.commentId, row.commentUserId, row.userHead, row.gratitudeVOList),
  }
}
