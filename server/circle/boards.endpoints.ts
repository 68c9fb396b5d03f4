/*
 * Ranks users by what they wrote in the circle. A board picks the texts under a post that count
 * and may weigh them; `ranking` runs the requested board over the shown posts, adds up the scores
 * by writer and builds the rows. Both endpoints send that result in different shapes.
 */
import type { RankName, RankRow } from '@/apis/records/circle'
import { DAY } from '../core/time'
import { FORUM, forumOf } from '../world/circle/forums'
import { personOf, userRow } from '../world/circle/people'
import type { Post, Writing } from '../world/circle/post'
import { answersTo, likesOf, shownPosts } from '../world/circle/posts'
import { family, lookUp, refuse, type Call, type Said } from '../core/family'

interface Board {
  name: RankName
  rule: string
  /** What of a post counts for its writer. */
  counted(post: Post): Writing[]
  /**
   * Points for one counted text. Without it a text is worth 1, so the score is a plain count.
   */
  worth?(one: Writing): number
}

const isHomework = ({ forumId }: Post) => forumId === FORUM.HOMEWORK
const answersOfOthers = (post: Post) => answersTo(post).filter(({ userId }) => userId !== post.userId)

/** By `listType`. */
const BOARDS: Record<string, Board> = {
  1: { name: 'likeList', rule: '按帖子和作业收到的点赞数排名', counted: (post) => [post], worth: likesOf },
  2: { name: 'postList', rule: '按发布的帖子数排名', counted: (post) => (isHomework(post) ? [] : [post]) },
  3: { name: 'homeworkList', rule: '按提交的作业数排名', counted: (post) => (isHomework(post) ? [post] : []) },
  4: { name: 'commentList', rule: '按写给他人的评论和回复数排名', counted: answersOfOthers },
  5: {
    name: 'shareList',
    rule: '按在求助帖下给出的帮助数排名',
    counted: (post) => (forumOf(post.forumId)?.forHelp ? answersOfOthers(post) : []),
  },
}
const WEEK = 7 * DAY
const PLACES = 50

function ranking({ world, fields }: Call) {
  const { name, rule, counted, worth = () => 1 } = lookUp(BOARDS, fields.listType) ?? refuse(1, '榜单不存在')
  // The cutoff applies to the counted text, not to its post: a comment written yesterday under a
  // month-old post counts for the week.
  const from = fields.type === '1' ? world.now() - WEEK : 0
  const scores = new Map<number, number>()
  for (const one of shownPosts(world).flatMap(counted))
    if (one.written >= from) scores.set(one.userId, (scores.get(one.userId) ?? 0) + worth(one))
  // Writers with a score of 0 are dropped, such as those whose posts have no likes. Equal scores
  // stay in the order in which the writers were first met.
  const rows: Said<RankRow>[] = [...scores]
    .filter(([, quantity]) => quantity > 0)
    .sort(([, a], [, b]) => b - a)
    .slice(0, PLACES)
    .map(([userId, quantity]) => ({ ...userRow(personOf(world, userId)), quantity }))
  const rankRule = `1. ${rule}，展示前${PLACES}名。\n2. 周榜统计最近7天发布的内容，总榜统计全部内容。\n3. 已删除或被屏蔽的内容不计入。`
  return { name, rows, rankRule }
}

export default family({
  newLearningCircleRankList: (call) => {
    call.me()
    const { name, rows, rankRule } = ranking(call)
    // Boards that weren't requested are sent as null; the computed key below replaces the
    // requested one.
    const none = { likeList: null, postList: null, homeworkList: null, commentList: null, shareList: null }
    return { ...none, [name]: rows, rankRule }
  },
  rankList: (call) => {
    const { rows, rankRule } = ranking(call)
    return { rankList: rows, rankRule }
  },
})
