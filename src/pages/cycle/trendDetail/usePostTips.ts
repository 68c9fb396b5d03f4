import { computed } from 'vue'
import type { CircleComment } from '@/apis/records/circle'
import { useTip } from '@/features/circle/tips/useTip'
import { buildLink, usePage } from '@/navigation'
import { POST_PAGE } from '@/services/posts/post'
import { isAwaitingConfirmation, onPaid } from '@/services/purchase'
import type { OpenPost } from './usePost'

/** The `resourceType` in requests. */
const RESOURCE_TYPES = { post: 1, comment: 2 } as const
type TippedKind = keyof typeof RESOURCE_TYPES

/** The order's `byUserStatus`: whether the server knows who receives the tip. */
const RECEIVER_STATUS = { KNOWN: 1, UNKNOWN: 2 } as const

/** The fields about tips that posts and comments have. */
type TipFields = Pick<CircleComment, 'alreadyGratitude' | 'gratitudeVOList'>

/** Whether the user has tipped. `undefined` if the server doesn't say so. */
const hasTipped = ({ alreadyGratitude }: TipFields = {}) =>
  alreadyGratitude === undefined || alreadyGratitude === null ? undefined : Boolean(alreadyGratitude)

/** Tips for the author of the open post, and for those who have commented on it. */
export function usePostTips({ postId, post, comments, updatePost }: OpenPost) {
  const { promoteId } = usePage().query
  const tip = useTip('postTip', {
    target: () => buildLink(POST_PAGE, { postId, promoteId }),
    onTipped(item) {
      if (item?.product.kind === 'post') updatePost({ alreadyGratitude: true })
      else if (item) comments.updateRow(item.product.id, { alreadyGratitude: true })
    },
    async checkTipped({ kind, id }) {
      await comments.reload()
      if (comments.error.value) return undefined
      if (kind === 'post') return hasTipped(post.value)
      return hasTipped(comments.rows.value.find(({ commentId }) => commentId === id))
    },
  })
  // The comments reload when the user returns from paying, and once more when the server has confirmed the payment.
  onPaid(() => comments.reload())

  function openTipPopup(
    kind: TippedKind,
    id: number,
    tipFields: TipFields | undefined,
    receiver: { userId?: number; avatar?: string },
  ) {
    const fields = { resourceId: id, resourceType: RESOURCE_TYPES[kind] }
    const isReceiverKnown = Number(receiver.userId) > 0
    return tip.openPopup({
      product: { kind, id, name: '感恩' },
      fields,
      orderFields: {
        byUserId: receiver.userId,
        byUserStatus: isReceiverKnown ? RECEIVER_STATUS.KNOWN : RECEIVER_STATUS.UNKNOWN,
        forumId: post.value?.forumId,
      },
      picture: receiver.avatar,
      terms: { path: 'pages/cycle/cycleThankfulNotice/CycleThankfulNotice', query: fields },
      tipCount: tipFields?.gratitudeVOList?.length,
      hasTipped: hasTipped(tipFields),
    })
  }

  return {
    tip,
    canTip: computed(() => Number(post.value?.gratitudeStatus) === 1),
    /** Whether the heart is red. That is also the case while the server hasn't confirmed the payment yet. */
    isTipped: (kind: TippedKind, id: number, { alreadyGratitude }: TipFields) =>
      Boolean(alreadyGratitude) || isAwaitingConfirmation({ kind, id }),
    /** Where the animated hearts are shown, if they are. */
    heartsAt: computed(() => tip.areHeartsShown.value && (tip.item.value?.product.kind ?? 'post')),
    tipAuthor: () =>
      openTipPopup('post', postId, post.value, {
        userId: post.value?.attentionUseId,
        avatar: post.value?.authorHead,
      }),
    tipCommenter: (comment: CircleComment) =>
      openTipPopup('comment', comment.commentId, comment, {
        userId: comment.commentUserId,
        avatar: comment.userHead,
      }),
  }
}
