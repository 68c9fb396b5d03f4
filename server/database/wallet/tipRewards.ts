/** What users earn when others thank them with a tip (感恩), for a lesson, a post or a comment. */

import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'
import type { Database } from '../../core/database'
import { findForum } from '../circle/forums'
import { getAllPosts } from '../circle/posts'
import { getAllTips, type Tip } from '../circle/tips'
import type { Reward } from './rewards'

export function getTipRewards(db: Database, userId: number, isInBeans: boolean): Reward[] {
  // Tips are numbered by their position among those of all users. GE stands for 感恩, the app's word for tips.
  const numberedTips = getAllTips(db).map((tip, index) => ({ tip, orderNo: `GE${100_001 + index}` }))
  return numberedTips
    .filter(({ tip }) => tip.receiverId === userId)
    .map(({ tip, orderNo }) => ({
      ...describeTip(db, tip),
      key: orderNo,
      orderNo,
      isInBeans,
      cents: tip.cents,
      paidCents: tip.cents,
      buyerId: tip.senderId,
      earnedAt: tip.paidAt,
    }))
}

function describeTip(db: Database, tip: Tip): Pick<Reward, 'type' | 'title' | 'picture' | 'forumName'> {
  if (tip.targetKind === 'chatLesson') {
    return { type: WALLET_ENTRY_TYPE.LESSON_TIP, title: '互动学习的感恩', picture: '/static/cover/talk-1.png' }
  }
  const forum = findForum(findTippedPost(db, tip)?.forumId)
  const forumName = forum?.forumName ?? '学习圈'
  const picture = `/static/cover/${forum?.pictureName ?? 'talk'}-1.png`
  return { type: WALLET_ENTRY_TYPE.CIRCLE_TIP, title: `${forumName}里的感恩`, picture, forumName }
}

/** Finds the post that a tip is for, or the post with the comment that the tip is for. */
function findTippedPost(db: Database, { targetKind, targetId }: Tip) {
  const posts = getAllPosts(db)
  if (targetKind === 'post') return posts.find(({ postId }) => postId === targetId)
  return posts.find(({ comments }) => comments.some(({ commentId }) => commentId === targetId))
}
