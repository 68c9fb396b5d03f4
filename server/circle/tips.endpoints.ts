import type { GratitudeRecord } from '@/apis/records/circle'
import { defineEndpoints, throwError, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findForum } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import type { UserText } from '../database/circle/post'
import { getVisiblePosts } from '../database/circle/posts'
import { MAX_TIPS, tips, getTips, getTipTarget } from '../database/circle/tips'
import { buyWithCoins, parseCents, placeOrder } from '../database/payment/orders'

/** In yuan, or in coins. */
const AMOUNTS = [1, 2, 5, 6.6, 18, 66]
const MAX_FACES = 5
const AGREEMENT = `<h3>感恩须知</h3>
<p>一、感恩是您对作者的自愿赠与，用来表达认可和谢意，不是购买商品或服务。</p>
<p>二、感恩一经支付不予退还，请确认金额后再支付。</p>
<p>三、未成年人请在监护人同意后使用。</p>
<p>四、感恩后，您的头像会展示在该内容下方。</p>
<p>五、任何人不得诱导、强迫他人感恩。如有发现，请联系助教或客服。</p>`

/** The `gratitudeType` for tips that the user has given. Any other value means received ones. */
const GIVEN_TIPS = '1'
const RESOURCE_TYPE = { POST: 1, COMMENT: 2, HELP: 3 }

/** The posts and comments for which a user has given or received a tip. */
function getTippedTexts({ db, fields, requireUser }: Call): Complete<GratitudeRecord>[] {
  const userId = Number(fields.searchUserId) || requireUser().userId
  const userTips = tips(db).filter((tip) =>
    fields.gratitudeType === GIVEN_TIPS ? tip.userId === userId : tip.toUserId === userId,
  )
  const isTipped = (kind: string, id: number) => userTips.some((tip) => tip.kind === kind && tip.id === id)

  return getVisiblePosts(db).flatMap((post) => {
    const { forumName, forHelp } = findForum(post.forumId) ?? {}
    const toRow = (kind: string, id: number, { content }: UserText, resourceType: number) => ({
      postId: post.postId,
      content,
      forumName,
      resourceType,
      gratitudeNum: getTips(db, kind, id).length,
    })
    const commentType = forHelp ? RESOURCE_TYPE.HELP : RESOURCE_TYPE.COMMENT
    const postRows = isTipped('post', post.postId) ? [toRow('post', post.postId, post, RESOURCE_TYPE.POST)] : []
    const commentRows = post.comments
      .filter(({ commentId }) => isTipped('comment', commentId))
      .map((comment) => toRow('comment', comment.commentId, comment, commentType))
    return [...postRows, ...commentRows]
  })
}

export default defineEndpoints({
  interactRewardView: (call) => {
    const { kind, id } = getTipTarget(call)
    const tipperIds = [...new Set(getTips(call.db, kind, id).map(({ userId }) => userId))]
    return {
      gratitudeAmount: AMOUNTS,
      remainingSum: call.requireUser().coins / 100,
      gratitudeNum: tipperIds.length,
      gratitudeImage: tipperIds.slice(-MAX_FACES).map((userId) => getPerson(call.db, userId).headImgUrl),
      gratitudeAgreement: AGREEMENT,
    }
  },

  // On iPhones, the server takes coins at once. On other phones, the user pays the order afterwards.
  createGratitudeOrder: (call) => {
    const { db, fields, platform } = call
    const { kind, id, title, toUserId = Number(fields.byUserId) } = getTipTarget(call)
    const price = parseCents(fields.reward)
    if (!AMOUNTS.includes(Number(fields.reward))) throwError(1, '感恩金额有误')
    if (getTips(db, kind, id).length >= MAX_TIPS) throwError(1, '已达感恩上限')
    const createOrder = platform === 'I' ? buyWithCoins : placeOrder
    const order = createOrder(call, { kind: 'tip', subject: id, title, price, details: { target: kind, toUserId } })
    return { orderId: order.id, orderCode: order.orderNo }
  },

  getCountGratitude: (call) => paginate(getTippedTexts(call), call.fields.currentPage, call.fields.pageSize),
})
