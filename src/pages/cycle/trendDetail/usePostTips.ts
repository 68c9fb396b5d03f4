import { computed } from 'vue'
import type { CircleComment } from '@/apis/records/circle'
import { useTip } from '@/features/circle/tips/useTip'
import { queryOf, routeText, usePage } from '@/navigation'
import { POST_PAGE } from '@/services/posts/post'
import { isConfirming, onPaid } from '@/services/purchase'
import type { OpenPost } from './usePost'

const RESOURCE_TYPES = { post: 1, comment: 2 } as const
type Thanked = keyof typeof RESOURCE_TYPES
/** The order's `byUserStatus`. */
const THANKED = { MEMBER: 1, NOBODY: 2 } as const

type Tipped = Pick<CircleComment, 'alreadyGratitude' | 'gratitudeVOList'>
/** Nothing where the record doesn't say. */
const isThanked = ({ alreadyGratitude }: Tipped = {}) =>
  alreadyGratitude === undefined || alreadyGratitude === null ? undefined : Boolean(alreadyGratitude)

/** Thanking the author of the open post, or the writer of a comment. */
export function usePostTips({ postId, post, comments, change }: OpenPost) {
  const { promoteId } = usePage().query
  const tip = useTip('postTip', {
    target: () => routeText({ path: POST_PAGE, query: queryOf({ postId, promoteId }) }),
    given(item) {
      if (item?.product.kind === 'post') change({ alreadyGratitude: true })
      else if (item) comments.update(item.product.id, { alreadyGratitude: true })
    },
    async thanked({ kind, id }) {
      await comments.reload()
      if (comments.failure.value) return undefined
      return isThanked(kind === 'post' ? post.value : comments.rows.value.find(({ commentId }) => commentId === id))
    },
  })

  function open(kind: Thanked, id: number, shown: Tipped | undefined, byUserId?: number, picture?: string) {
    const fields = { resourceId: id, resourceType: RESOURCE_TYPES[kind] }
    const byUserStatus = Number(byUserId) > 0 ? THANKED.MEMBER : THANKED.NOBODY
    return tip.open({
      product: { kind, id, name: '感恩' },
      fields,
      order: { byUserId, byUserStatus, forumId: post.value?.forumId },
      picture,
      notice: { path: 'pages/cycle/cycleThankfulNotice/CycleThankfulNotice', query: fields },
      tips: shown?.gratitudeVOList?.length,
      thanked: isThanked(shown),
    })
  }

  // Once more when the server has heard of the money too.
  onPaid(() => comments.reload())

  return {
    tip,
    /** Also while the server hasn't heard of the tip yet. */
    isLit: (kind: Thanked, id: number, shown: Tipped) => Boolean(shown.alreadyGratitude) || isConfirming({ kind, id }),
    tippable: computed(() => Number(post.value?.gratitudeStatus) === 1),
    /** Where the hearts rise just now. */
    hearts: computed(() => tip.hearts.value && (tip.item.value?.product.kind ?? 'post')),
    thankAuthor: () => open('post', postId, post.value, post.value?.attentionUseId, post.value?.authorHead),
    thankWriter: (row: CircleComment) => open('comment', row.commentId, row, row.commentUserId, row.userHead),
  }
}
