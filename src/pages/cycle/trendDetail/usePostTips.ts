import { computed } from 'vue'
import { TIP_RESOURCE } from '@/apis/records/tips'
import type { CircleComment } from '@/apis/records/circle'
import { useTip } from '@/features/circle/tips/useTip'
import { buildLink, usePage } from '@/navigation'
import { POST_PAGE } from '@/services/posts/post'
import { isProductAwaitingConfirmation, onPaid } from '@/services/purchase'
import type { PostState } from './usePost'

/** Users can tip for the open post and for its comments. */
type TippedKind = 'post' | 'comment'
const RESOURCE_TYPES: Record<TippedKind, number> = { post: TIP_RESOURCE.POST, comment: TIP_RESOURCE.COMMENT }

/** The fields about tips that posts and comments have. */
type TipFields = Pick<CircleComment, 'alreadyGratitude' | 'gratitudeVOList'>

/** The order's `byUserStatus`: whether the server knows who receives the tip. */
const RECEIVER_STATUS = { KNOWN: 1, UNKNOWN: 2 } as const

/** Returns whether the user has tipped for a post or comment, as far as the server says so. */
function hasTipped(fields: TipFields | undefined): boolean | 'unknown' {
  const alreadyGratitude = fields?.alreadyGratitude
  if (alreadyGratitude === undefined || alreadyGratitude === null) return 'unknown'
  return Boolean(alreadyGratitude)
}

/** Tips for the author of the open post, and for the authors of its comments. */
export function usePostTips({ postId, post, comments, updatePost }: PostState) {
  const { promoteId } = usePage().query
  const tip = useTip('postTip', {
    target: () => buildLink(POST_PAGE, { postId, promoteId }),
    onTipped(item) {
      if (item?.product.kind === 'post') updatePost({ alreadyGratitude: true })
      else if (item) comments.updateRow(item.product.id, { alreadyGratitude: true })
    },
    async checkTipped({ kind, id }) {
      await comments.reload()
      if (comments.error.value) return 'unknown'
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
      isFirstTip: hasTipped(tipFields) === false,
    })
  }
  const tipAuthor = () =>
    openTipPopup('post', postId, post.value, {
      userId: post.value?.attentionUseId,
      avatar: post.value?.authorHead,
    })
  const tipCommenter = (comment: CircleComment) =>
    openTipPopup('comment', comment.commentId, comment, {
      userId: comment.commentUserId,
      avatar: comment.userHead,
    })

  const canTip = computed(() => Number(post.value?.gratitudeStatus) === 1)

  /** Whether the heart on the button is filled. It already is while the server hasn't confirmed the payment yet. */
  const isTipped = (kind: TippedKind, id: number, { alreadyGratitude }: TipFields) =>
    Boolean(alreadyGratitude) || isProductAwaitingConfirmation({ kind, id })

  /** Where the hearts rise after a payment. If the page was opened anew since the user paid, that is at the post. */
  const heartsPosition = computed(() => {
    if (!tip.areHeartsShown.value) return 'nowhere'
    return tip.item.value?.product.kind === 'comment' ? 'comment' : 'post'
  })

  return { tip, canTip, isTipped, heartsPosition, tipAuthor, tipCommenter }
}
