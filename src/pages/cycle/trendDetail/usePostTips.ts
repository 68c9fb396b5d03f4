import { computed } from 'vue'
import type { CirclePostDetail } from '@/apis/records/circle'
import type { CircleComment } from '@/apis/records/circleComments'
import type { Flag } from '@/apis/records/common'
import { TIP_RESOURCE } from '@/apis/records/tips'
import { useTip } from '@/features/circle/tips/useTip'
import type { TipStatus } from '@/features/circle/tips/lostCoinTips'
import { buildLink, usePage } from '@/navigation'
import { POST_PAGE } from '@/services/posts/post'
import { isProductAwaitingConfirmation, onPaid, type Product } from '@/services/purchase'
import type { PostState } from './usePost'

type TargetKind = 'post' | 'comment'
const RESOURCE_TYPES: Record<TargetKind, number> = { post: TIP_RESOURCE.POST, comment: TIP_RESOURCE.COMMENT }

/** A post or comment whose author can be tipped. */
interface TipTarget {
  kind: TargetKind
  id: number
  /** Whether the current user has tipped. Missing if the server hasn't said so. */
  hasTipped?: Flag
  tipCount?: number
  /** The user who receives the tip. The server may leave out the id for a post. */
  receiverId?: number
  receiverAvatar?: string
}

const createPostTarget = (postId: number, post: CirclePostDetail): TipTarget => ({
  kind: 'post',
  id: postId,
  hasTipped: post.alreadyGratitude,
  tipCount: post.gratitudeVOList?.length,
  receiverId: post.attentionUseId,
  receiverAvatar: post.authorHead,
})
const createCommentTarget = (comment: CircleComment): TipTarget => ({
  kind: 'comment',
  id: comment.commentId,
  hasTipped: comment.alreadyGratitude,
  tipCount: comment.gratitudeVOList?.length,
  receiverId: comment.commentUserId,
  receiverAvatar: comment.userHead,
})

/** The `byUserStatus` of an order: whether the order contains the id of the user who receives the tip. */
const RECEIVER_STATUS = { KNOWN: 1, UNKNOWN: 2 } as const

function getTipStatus(hasTipped: Flag): TipStatus {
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
  // `usePost` already reloads the comments when the user returns from paying. But the server may only confirm the
  // payment some seconds later.
  onPaid(() => comments.reload())

  /** Finds out whether the user has tipped. The server says so in each post and comment, so these are reloaded. */
  async function loadTipStatus({ kind, id }: Product): Promise<TipStatus> {
    const rowsBefore = comments.rows.value
    await comments.reload()
    // The rows stay the same if the request has failed, or if another reload has replaced it and is still running.
    const isReloaded = comments.rows.value !== rowsBefore
    if (!isReloaded) return 'unknown'
    if (kind === 'post') return getTipStatus(post.value?.alreadyGratitude)
    const comment = comments.rows.value.find(({ commentId }) => commentId === id)
    return getTipStatus(comment?.alreadyGratitude)
  }

  function openTipPopup({ kind, id, hasTipped, tipCount, receiverId, receiverAvatar }: TipTarget) {
    const idFields = { resourceId: id, resourceType: RESOURCE_TYPES[kind] }
    const isReceiverKnown = Number(receiverId) > 0
    return tip.openPopup({
      product: { kind, id, name: '感恩' },
      idFields,
      extraOrderFields: {
        byUserId: receiverId,
        byUserStatus: isReceiverKnown ? RECEIVER_STATUS.KNOWN : RECEIVER_STATUS.UNKNOWN,
        forumId: post.value?.forumId,
      },
      picture: receiverAvatar,
      terms: { path: 'pages/cycle/cycleThankfulNotice/CycleThankfulNotice', query: idFields },
      tipCount,
      isFirstTip: getTipStatus(hasTipped) === 'notTipped',
    })
  }
  function tipAuthor() {
    if (post.value) void openTipPopup(createPostTarget(postId, post.value))
  }
  function tipCommenter(comment: CircleComment) {
    void openTipPopup(createCommentTarget(comment))
  }

  /** Whether the authors of the post and its comments can be tipped. */
  const canTip = computed(() => Number(post.value?.gratitudeStatus) === 1)

  /** Whether the user has tipped the author. Also true while the server hasn't confirmed the payment yet. */
  const isTipped = ({ kind, id, hasTipped }: TipTarget) =>
    Boolean(hasTipped) || isProductAwaitingConfirmation({ kind, id })
  const isPostTipped = computed(() => post.value !== undefined && isTipped(createPostTarget(postId, post.value)))
  const isCommentTipped = (comment: CircleComment) => isTipped(createCommentTarget(comment))

  /** Where the hearts rise after a payment. `undefined` while there are none. */
  const heartsPosition = computed<TargetKind | undefined>(() => {
    if (!tip.areHeartsShown.value) return undefined
    // If the page was opened again since the user paid, the item is missing, and the hearts rise at the post.
    return tip.item.value?.product.kind === 'comment' ? 'comment' : 'post'
  })

  return { tip, canTip, isPostTipped, isCommentTipped, heartsPosition, tipAuthor, tipCommenter }
}
