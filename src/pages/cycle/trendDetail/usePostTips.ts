import { computed } from 'vue'
import type { CircleComment } from '@/apis/records/circleComments'
import { TIP_RESOURCE } from '@/apis/records/tips'
import { useTip } from '@/features/circle/tips/useTip'
import type { TipStatus } from '@/features/circle/tips/useTipPurchase'
import { buildLink, usePage } from '@/navigation'
import { POST_PAGE } from '@/services/posts/post'
import { isProductAwaitingConfirmation, onPaid, type Product } from '@/services/purchase'
import type { PostState } from './usePost'

type TippedKind = 'post' | 'comment'
const RESOURCE_TYPES: Record<TippedKind, number> = { post: TIP_RESOURCE.POST, comment: TIP_RESOURCE.COMMENT }

/** The fields about tips, which posts and comments have in common. */
type TipFields = Pick<CircleComment, 'alreadyGratitude' | 'gratitudeVOList'>

interface TipTarget {
  kind: TippedKind
  id: number
  /** The post or comment. */
  tipFields: TipFields
  receiver: { userId?: number; avatar?: string }
}

/** The `byUserStatus` of an order: whether the order names the user who receives the tip. */
const RECEIVER_STATUS = { KNOWN: 1, UNKNOWN: 2 } as const

function getTipStatus(tipFields: TipFields | undefined): TipStatus {
  const hasTipped = tipFields?.alreadyGratitude
  if (hasTipped === undefined || hasTipped === null) return 'unknown'
  return hasTipped ? 'tipped' : 'notTipped'
}

/** Lets the user tip the author of the open post, and the authors of its comments. */
export function usePostTips({ postId, post, comments, updatePost }: PostState) {
  const { promoteId } = usePage().query
  const tip = useTip('postTip', {
    getReturnUrl: () => buildLink(POST_PAGE, { postId, promoteId }),
    loadTipStatus,
    onTipped(item) {
      if (!item) return
      const { kind, id } = item.product
      if (kind === 'post') updatePost({ alreadyGratitude: true })
      else comments.updateRow(id, { alreadyGratitude: true })
    },
  })
  // `usePost` reloads the comments when the user returns from paying. The server may confirm the payment later than
  // that.
  onPaid(() => comments.reload())

  async function loadTipStatus({ kind, id }: Product): Promise<TipStatus> {
    const rowsBefore = comments.rows.value
    await comments.reload()
    // The rows stay the same if the request has failed, or if another reload has replaced it and is still running.
    const isReloaded = comments.rows.value !== rowsBefore
    if (!isReloaded) return 'unknown'
    if (kind === 'post') return getTipStatus(post.value)
    return getTipStatus(comments.rows.value.find(({ commentId }) => commentId === id))
  }

  function openTipPopup({ kind, id, tipFields, receiver }: TipTarget) {
    const idFields = { resourceId: id, resourceType: RESOURCE_TYPES[kind] }
    const isReceiverKnown = Number(receiver.userId) > 0
    return tip.openPopup({
      product: { kind, id, name: '感恩' },
      idFields,
      extraOrderFields: {
        byUserId: receiver.userId,
        byUserStatus: isReceiverKnown ? RECEIVER_STATUS.KNOWN : RECEIVER_STATUS.UNKNOWN,
        forumId: post.value?.forumId,
      },
      picture: receiver.avatar,
      terms: { path: 'pages/cycle/cycleThankfulNotice/CycleThankfulNotice', query: idFields },
      tipCount: tipFields.gratitudeVOList?.length,
      isFirstTip: getTipStatus(tipFields) === 'notTipped',
    })
  }
  function tipAuthor() {
    if (!post.value) return
    const { attentionUseId: userId, authorHead: avatar } = post.value
    void openTipPopup({ kind: 'post', id: postId, tipFields: post.value, receiver: { userId, avatar } })
  }
  function tipCommenter(comment: CircleComment) {
    const { commentId, commentUserId: userId, userHead: avatar } = comment
    void openTipPopup({ kind: 'comment', id: commentId, tipFields: comment, receiver: { userId, avatar } })
  }

  /** The server sends 1 if users can tip for the post and its comments. */
  const canTip = computed(() => Number(post.value?.gratitudeStatus) === 1)

  /** Also true while the server hasn't confirmed the payment yet. */
  const isTipped = (kind: TippedKind, id: number, tipFields: TipFields | undefined) =>
    getTipStatus(tipFields) === 'tipped' || isProductAwaitingConfirmation({ kind, id })
  const isPostTipped = () => isTipped('post', postId, post.value)
  const isCommentTipped = (comment: CircleComment) => isTipped('comment', comment.commentId, comment)

  /** Where the hearts rise after a payment. `undefined` while there are none. */
  const heartsPosition = computed<TippedKind | undefined>(() => {
    if (!tip.areHeartsShown.value) return undefined
    // If the page was opened again since the user paid, the item is missing, and the hearts rise at the post.
    return tip.item.value?.product.kind === 'comment' ? 'comment' : 'post'
  })

  return { tip, canTip, isPostTipped, isCommentTipped, heartsPosition, tipAuthor, tipCommenter }
}
