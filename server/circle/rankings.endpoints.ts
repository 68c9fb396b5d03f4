import type { RankName, RankRow } from '@/apis/records/circleUsers'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { DAY } from '../core/time'
import { FORUM, findForum } from '../database/circle/forums'
import { getPerson, toCircleUser } from '../database/circle/people'
import type { Post, UserText } from '../database/circle/post'
import { countLikes, getCommentsAndReplies, getVisiblePosts } from '../database/circle/posts'

/** Rankings of the most active users of the circle. */

interface Ranking {
  /** The field of the response that contains the ranking. */
  field: RankName
  rule: string
  /** Returns the texts for which their authors get points. These can be the post, its comments and its replies. */
  getCountedTexts(post: Post): UserText[]
  /** Returns how many points a text is worth. By default, each text is worth one point. */
  getPoints?(text: UserText): number
}

const isHomework = ({ forumId }: Post) => forumId === FORUM.HOMEWORK
const getAnswersOfOthers = (post: Post) => getCommentsAndReplies(post).filter(({ userId }) => userId !== post.userId)

/** The keys are the values of the field `listType` in requests. */
const RANKINGS: Record<string, Ranking> = {
  1: {
    field: 'likeList',
    rule: '按帖子和作业收到的点赞数排名',
    getCountedTexts: (post) => [post],
    getPoints: countLikes,
  },
  2: {
    field: 'postList',
    rule: '按发布的帖子数排名',
    getCountedTexts: (post) => (isHomework(post) ? [] : [post]),
  },
  3: {
    field: 'homeworkList',
    rule: '按提交的作业数排名',
    getCountedTexts: (post) => (isHomework(post) ? [post] : []),
  },
  4: {
    field: 'commentList',
    rule: '按写给他人的评论和回复数排名',
    getCountedTexts: getAnswersOfOthers,
  },
  5: {
    // The field's name is misleading: this ranking counts the answers to users who need help.
    field: 'shareList',
    rule: '按在求助帖下给出的帮助数排名',
    getCountedTexts: (post) => (findForum(post.forumId)?.isForHelp ? getAnswersOfOthers(post) : []),
  },
}
/** The `type` of the request for this week's ranking. Any other value means the ranking of all time. */
const WEEKLY = '1'
const WEEK = 7 * DAY
const MAX_ROWS = 50

function countPoints(texts: UserText[], getPoints: (text: UserText) => number): Map<number, number> {
  const pointsByUser = new Map<number, number>()
  for (const text of texts) {
    const points = pointsByUser.get(text.userId) ?? 0
    pointsByUser.set(text.userId, points + getPoints(text))
  }
  return pointsByUser
}

function createRanking({ db, fields }: Call) {
  const ranking = findByKey(RANKINGS, fields.listType) ?? rejectRequest('榜单不存在')
  const startsAt = fields.type === WEEKLY ? db.now() - WEEK : 0
  const countedTexts = getVisiblePosts(db)
    .flatMap(ranking.getCountedTexts)
    .filter(({ writtenAt }) => writtenAt >= startsAt)
  const pointsByUser = countPoints(countedTexts, ranking.getPoints ?? (() => 1))

  const rows: Complete<RankRow>[] = [...pointsByUser]
    .filter(([, points]) => points > 0)
    .sort(([, a], [, b]) => b - a)
    .slice(0, MAX_ROWS)
    .map(([userId, points]) => ({ ...toCircleUser(getPerson(db, userId)), quantity: points }))
  const rankRule = `1. ${ranking.rule}，展示前${MAX_ROWS}名。\n2. 周榜统计最近7天发布的内容，总榜统计全部内容。\n3. 已删除或被屏蔽的内容不计入。`
  return { field: ranking.field, rows, rankRule }
}

export default defineEndpoints({
  newLearningCircleRankList: (call) => {
    call.requireUser()
    const { field, rows, rankRule } = createRanking(call)
    const emptyLists = { likeList: null, postList: null, homeworkList: null, commentList: null, shareList: null }
    return { ...emptyLists, [field]: rows, rankRule }
  },

  // Returns the same rankings as `newLearningCircleRankList`, but also for guests.
  rankList: (call) => {
    const { rows, rankRule } = createRanking(call)
    return { rankList: rows, rankRule }
  },
})
