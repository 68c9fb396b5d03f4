/** The endpoints for the rankings of the most active users of the circle. */

import type { RankName, RankRow } from '../../src/apis/records/circleUsers'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { DAY } from '../core/time'
import { findForum } from '../database/circle/forums'
import { getPerson, toCircleUser } from '../database/circle/people'
import type { Post, UserText } from '../database/circle/post'
import { getCommentsAndReplies } from '../database/circle/comments'
import { countLikes, getVisiblePostsOfAllTables, isHomework } from '../database/circle/posts'

/** What a ranking counts. */
interface RankingRules {
  /** The field of the response that contains the ranking. */
  field: RankName
  /** What the app shows below the ranking. */
  description: string
  /** Returns those texts that earn their authors points: the post, some of its comments and replies, or none. */
  getContributions(post: Post): UserText[]
  getPoints(contribution: UserText): number
}

const onePointEach = () => 1

/** Returns the comments and replies by anybody but the author of the post. */
const getCommentsByOthers = (post: Post) => getCommentsAndReplies(post).filter(({ userId }) => userId !== post.userId)

/** The keys are the values of the field `listType` in requests. */
const RANKING_RULES: Record<string, RankingRules> = {
  1: {
    field: 'likeList',
    description: '按帖子和作业收到的点赞数排名',
    getContributions: (post) => [post],
    getPoints: countLikes,
  },
  2: {
    field: 'postList',
    description: '按发布的帖子数排名',
    getContributions: (post) => (isHomework(post) ? [] : [post]),
    getPoints: onePointEach,
  },
  3: {
    field: 'homeworkList',
    description: '按提交的作业数排名',
    getContributions: (post) => (isHomework(post) ? [post] : []),
    getPoints: onePointEach,
  },
  4: {
    field: 'commentList',
    description: '按写给他人的评论和回复数排名',
    getContributions: getCommentsByOthers,
    getPoints: onePointEach,
  },
  5: {
    // The field's name is misleading: this ranking counts the comments that help other users.
    field: 'shareList',
    description: '按在求助帖下给出的帮助数排名',
    getContributions: (post) => (findForum(post.forumId)?.isForHelp ? getCommentsByOthers(post) : []),
    getPoints: onePointEach,
  },
}

/** The `type` of the request for this week's ranking. Any other value means the ranking of all time. */
const WEEKLY_TYPE = '1'
const WEEK_MS = 7 * DAY
const MAX_ROWS = 50

function countPointsByUser(
  contributions: UserText[],
  getPoints: (contribution: UserText) => number,
): Map<number, number> {
  const pointsByUser = new Map<number, number>()
  for (const contribution of contributions) {
    const { userId } = contribution
    const previousPoints = pointsByUser.get(userId) ?? 0
    pointsByUser.set(userId, previousPoints + getPoints(contribution))
  }
  return pointsByUser
}

function createRanking({ db, fields }: Call) {
  const rules = findByKey(RANKING_RULES, fields.listType) ?? throwRejection('榜单不存在')
  const startsAt = fields.type === WEEKLY_TYPE ? db.now() - WEEK_MS : 0
  const contributions = getVisiblePostsOfAllTables(db)
    .flatMap(rules.getContributions)
    .filter(({ writtenAt }) => writtenAt >= startsAt)
  const pointsByUser = countPointsByUser(contributions, rules.getPoints)

  const scores = [...pointsByUser].map(([userId, points]) => ({ userId, points }))
  const highestFirst = scores.filter(({ points }) => points > 0).sort((a, b) => b.points - a.points)
  const rows = highestFirst.slice(0, MAX_ROWS).map(({ userId, points }): Complete<RankRow> => ({
    ...toCircleUser(getPerson(db, userId)),
    quantity: points,
  }))
  const rankRule = [
    `1. ${rules.description}，展示前${MAX_ROWS}名。`,
    '2. 周榜统计最近7天发布的内容，总榜统计全部内容。',
    '3. 已删除或被屏蔽的内容不计入。',
  ].join('\n')
  return { field: rules.field, rows, rankRule }
}

export default defineEndpoints({
  /** Returns a ranking. The response has a field for each ranking, but only that of the requested one is filled. */
  newLearningCircleRankList: (call) => {
    call.requireUser()
    const { field, rows, rankRule } = createRanking(call)
    const emptyLists = { likeList: null, postList: null, homeworkList: null, commentList: null, shareList: null }
    return { ...emptyLists, [field]: rows, rankRule }
  },

  /** Returns the same rankings as `newLearningCircleRankList`, but also for guests. */
  rankList: (call) => {
    const { rows, rankRule } = createRanking(call)
    return { rankList: rows, rankRule }
  },
})
