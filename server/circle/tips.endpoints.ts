/**
 * The endpoints for tips for posts, comments and other content. Their names and fields call a tip gratitude or reward.
 */

import { TIP_DIRECTION, TIP_RESOURCE, type GratitudeRecord } from '../../src/apis/records/tips'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findForum } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import { getVisiblePosts } from '../database/circle/posts'
import { getRequestedTipTarget, placeTipOrder } from '../database/circle/tipOrders'
import { getAllTips, getTipperIds, MAX_TIPPERS } from '../database/circle/tips'
import { parseCents } from '../database/payment/orders'

/** The amounts from which the user can choose, in yuan or, on iPhones, in coins. */
const TIP_AMOUNTS = [1, 2, 5, 6.6, 18, 66]

/** The app shows the avatars of this many users who have tipped. */
const MAX_AVATARS = 5
const TERMS_HTML = `<h3>感恩须知</h3>
<p>一、感恩是您对作者的自愿赠与，用来表达认可和谢意，不是购买商品或服务。</p>
<p>二、感恩一经支付不予退还，请确认金额后再支付。</p>
<p>三、未成年人请在监护人同意后使用。</p>
<p>四、感恩后，您的头像会展示在该内容下方。</p>
<p>五、任何人不得诱导、强迫他人感恩。如有发现，请联系助教或客服。</p>`

/** Returns the posts and comments for which a user has given or received tips. */
function getTippedTexts({ db, fields, requireUser }: Call): Complete<GratitudeRecord>[] {
  const userId = Number(fields.searchUserId) || requireUser().userId
  const wantsGivenTips = Number(fields.gratitudeType) === TIP_DIRECTION.GIVEN
  const userTips = getAllTips(db).filter((tip) => (wantsGivenTips ? tip.senderId : tip.receiverId) === userId)
  const isTipped = (kind: string, id: number) =>
    userTips.some(({ targetKind, targetId }) => targetKind === kind && targetId === id)

  return getVisiblePosts(db).flatMap(({ postId, forumId, content, comments }) => {
    const forum = findForum(forumId)
    // The app calls comments on a request for help 帮助 ("help").
    const commentType = forum?.isForHelp ? TIP_RESOURCE.HELP : TIP_RESOURCE.COMMENT
    const texts = [
      { kind: 'post', id: postId, content, resourceType: TIP_RESOURCE.POST },
      ...comments.map((comment) => ({
        kind: 'comment',
        id: comment.commentId,
        content: comment.content,
        resourceType: commentType,
      })),
    ]
    return texts
      .filter(({ kind, id }) => isTipped(kind, id))
      .map(({ kind, id, content: tippedText, resourceType }) => ({
        postId,
        content: tippedText,
        forumName: forum?.forumName,
        resourceType,
        gratitudeNum: getTipperIds(db, kind, id).length,
      }))
  })
}

export default defineEndpoints({
  /** What the app shows before the user tips. */
  interactRewardView: (call) => {
    const { kind, id } = getRequestedTipTarget(call)
    const tipperIds = getTipperIds(call.db, kind, id)
    return {
      gratitudeAmount: TIP_AMOUNTS,
      remainingSum: call.requireUser().coins / 100, // Coins are stored in hundredths.
      gratitudeNum: tipperIds.length,
      gratitudeImage: tipperIds.slice(-MAX_AVATARS).map((userId) => getPerson(call.db, userId).headImgUrl),
      gratitudeAgreement: TERMS_HTML,
    }
  },

  /** Creates the order for a tip. */
  createGratitudeOrder: (call) => {
    const target = getRequestedTipTarget(call)
    const { reward } = call.fields
    if (!TIP_AMOUNTS.includes(Number(reward))) throwRejection('感恩金额有误')
    if (getTipperIds(call.db, target.kind, target.id).length >= MAX_TIPPERS) throwRejection('已达感恩上限')
    const order = placeTipOrder(call, target, parseCents(reward))
    return { orderId: order.id, orderCode: order.orderNo }
  },

  /** The posts and comments for which a user has given or received tips. */
  getCountGratitude: (call) => paginate(getTippedTexts(call), call.fields.currentPage, call.fields.pageSize),
})
