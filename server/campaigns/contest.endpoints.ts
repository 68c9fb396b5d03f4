/**
 * The endpoints for a storytelling contest. Users listen to the contestants' stories, which gives the contestants
 * points, and comment on them. The API calls the contestants "lecturers", and the number of comments `homeworkCount`.
 */

import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, throwRejection, throwRejectionWithCode, RESPONSE_CODE, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { formatDuration, sendAsMilliseconds } from '../core/time'
import { findForbiddenWords, rejectForbiddenWords, requireWriter } from '../database/circle/conduct'
import { getPerson } from '../database/circle/people'
import { definePlaylist } from '../database/player/playlists'
import { getContestants } from './contestants'

const RUNNING_CONTEST_ID = 31
const FUTURE_CONTEST_ID = 32

/** The `activityStatus` of a contest. */
const CONTEST_STATUS = { NOT_STARTED: 0, RUNNING: 1 }
const CONTEST_PICTURE = '/static/campaign/contest-head.png'

const MAX_COMMENT_LENGTH = 200

const MIN_PLAY_SECONDS = 60

/**
 * The points that a contestant gets when a user starts the story, has listened for `MIN_PLAY_SECONDS`, and hears the
 * end.
 */
const POINTS = { storyStarted: 1, minimumPlayed: 5, storyEnded: 10 }

/** The player plays a list from its last row to its first, so the first contestant has to be the last row. */
definePlaylist(ITEM_TYPE.CONTEST_STORY, ({ db }) =>
  getContestants(db)
    .filter(({ path }) => path)
    .map(({ id, title, path, seconds, person }) => ({
      id,
      audioId: id,
      title,
      audioPath: path,
      audioSeconds: seconds,
      cover: person.headImgUrl,
      columnName: person.nickName,
    }))
    .reverse(),
)

export default defineEndpoints({
  /** The contest, with its contestants and their points. */
  getActivityLecturerList({ db, fields, user, origin }) {
    const activityId = Number(fields.activityId)
    if (user && !user.telephone) throwRejectionWithCode(RESPONSE_CODE.PHONE_REQUIRED, '请先绑定手机号')
    if (activityId === FUTURE_CONTEST_ID) {
      return { activityImg: CONTEST_PICTURE, activityStatus: CONTEST_STATUS.NOT_STARTED, total: 0, lecturerList: [] }
    }
    if (activityId !== RUNNING_CONTEST_ID) throwRejection('活动不存在')

    const lecturerList = getContestants(db).map((contestant, index) => ({
      id: contestant.id,
      activityId,
      headImg: contestant.person.headImgUrl,
      userNumber: `${String(index + 1).padStart(2, '0')}号`,
      lecturerName: `${contestant.person.nickName} · ${contestant.title}`,
      totalScore: contestant.score,
      homeworkCount: contestant.comments.length,
      playAddr: contestant.path && origin + contestant.path,
      duration: formatDuration(contestant.seconds).slice('00:'.length), // All stories are shorter than an hour.
    }))
    return {
      activityImg: CONTEST_PICTURE,
      activityStatus: CONTEST_STATUS.RUNNING,
      total: lecturerList.length,
      lecturerList,
    }
  },

  /** The user has started the story. */
  addClickScore(call) {
    requireContestant(call).score += POINTS.storyStarted
  },

  /** The user has listened for `MIN_PLAY_SECONDS`. */
  addPlayScore(call) {
    if (Number(call.fields.playTime) < MIN_PLAY_SECONDS) throwRejection('收听时长不足')
    requireContestant(call).score += POINTS.minimumPlayed
  },

  /** The user has heard the story to the end. */
  addPlayAllScore(call) {
    requireContestant(call).score += POINTS.storyEnded
  },

  getActivityCommentList(call) {
    const { currentPage, pageSize } = call.fields
    const { comments } = requireContestant(call)
    const commentsOnPage = paginate(comments, currentPage, pageSize)
    return {
      total: comments.length,
      activityCommentPojoList: commentsOnPage.map(({ userId, text, createdAt }) => {
        const { nickName, headImgUrl } = getPerson(call.db, userId)
        return { nickName, headImgUrl, writeTime: sendAsMilliseconds(createdAt), commentContent: text }
      }),
    }
  },

  submitActivityComment(call) {
    const { userId } = requireWriter(call)
    const text = call.fields.commentContent?.trim()
    if (!text || text.length > MAX_COMMENT_LENGTH) throwRejection(`评论需要1到${MAX_COMMENT_LENGTH}个字`)
    if (findForbiddenWords(text).length) rejectForbiddenWords()
    requireContestant(call).comments.push({ userId, text, createdAt: call.db.now() })
  },
})

/** Returns the contestant whom the request names. Rejects the request if there is none. */
function requireContestant({ db, fields }: Call) {
  if (Number(fields.activityId) !== RUNNING_CONTEST_ID) throwRejection('选手不存在')
  return getContestants(db).find(({ id }) => id === Number(fields.lecturerId)) ?? throwRejection('选手不存在')
}
