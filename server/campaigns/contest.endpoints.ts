import { ITEM_TYPE } from '../../src/apis/records/player'
import { findForbiddenWords, rejectForbiddenWords, requireWriter } from '../database/circle/conduct'
import { getPerson, readers } from '../database/circle/people'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { formatDuration, HOUR, inMilliseconds } from '../core/time'
import { defineTable } from '../core/database'
import { getRecording } from '../database/lessons/recordings'
import { definePlaylist } from '../database/player/playlists'

/** The storytelling contest: its contestants with their scores, and the comments on them. */

const RUNNING_CONTEST_ID = 31
const FUTURE_CONTEST_ID = 32
const HEAD_PICTURE = '/static/campaign/contest-head.png'
const PHONE_MISSING = 201
const MAX_COMMENT_LENGTH = 200
const MIN_PLAY_SECONDS = 60
const POINTS = { started: 1, playedForAMinute: 5, playedToEnd: 10 }

/** The media folder has a file in which the two recordings follow each other. */
const joinRecordings = (first: string, second: string) => ({
  path: `/media/story-${first}.webm`,
  seconds: getRecording(first).seconds + getRecording(second).seconds,
})

const STORIES: Array<[title: string, score: number, sound: { path: string; seconds: number }]> = [
  ['那晚我没有发火', 23_680, joinRecordings('sleep', 'feelings')],
  ['从一顿早餐开始', 12_045, joinRecordings('breakfast', 'exercise')],
  ['把窗外还给孩子', 8632, getRecording('eyes')],
  ['小手洗干净了', 4210, getRecording('hands')],
  ['蹲下来以后', 1978, getRecording('feelings')],
  ['故事还在录制中', 0, { path: '', seconds: 0 }],
]
const SEED_COMMENTS = [
  '听着听着就想到了自己家，谢谢你的分享。',
  '讲得真好，今晚就回去试试。',
  '声音很温暖，为你加油！',
  '原来改变可以从这么小的事开始。',
]
/** How many comments the first contestants have. */
const SEED_COMMENT_COUNTS = [23, 4, 2]

export const contestants = defineTable((db) =>
  STORIES.map(([title, score, { path, seconds }], i) => ({
    id: 3101 + i,
    person: readers[i * 3],
    title,
    score,
    path,
    seconds,
    comments: Array.from({ length: SEED_COMMENT_COUNTS[i] ?? 0 }, (_, commentIndex) => ({
      userId: readers[(commentIndex + i + 1) % readers.length].userId,
      text: SEED_COMMENTS[(commentIndex + i) % SEED_COMMENTS.length],
      time: db.now() - (commentIndex + 1) * 3.3 * HOUR,
    })),
  })),
)

// Reversed, because the player plays a list from its last row to its first.
definePlaylist(ITEM_TYPE.LECTURE_STORY, ({ db }) =>
  contestants(db)
    .filter(({ path }) => path)
    .map(({ id, title, path, seconds, person }) => ({
      id,
      audioId: id,
      title,
      path,
      seconds,
      cover: person.headImgUrl,
      columnName: person.nickName,
    }))
    .reverse(),
)

export default defineEndpoints({
  getActivityLecturerList: ({ db, fields, user, origin }) => {
    const activityId = Number(fields.activityId)
    if (user && !user.telephone) rejectWithCode(PHONE_MISSING, '请先绑定手机号')
    if (activityId === FUTURE_CONTEST_ID) {
      return { activityImg: HEAD_PICTURE, activityStatus: 0, total: 0, lecturerList: [] }
    }
    if (activityId !== RUNNING_CONTEST_ID) rejectRequest('活动不存在')
    const lecturerList = contestants(db).map(({ id, person, title, score, path, seconds, comments }, i) => ({
      id,
      activityId,
      headImg: person.headImgUrl,
      userNumber: `${String(i + 1).padStart(2, '0')}号`,
      lecturerName: `${person.nickName} · ${title}`,
      totalScore: score,
      homeworkCount: comments.length,
      playAddr: path && origin + path,
      duration: formatDuration(seconds).slice(3),
    }))
    return { activityImg: HEAD_PICTURE, activityStatus: 1, total: lecturerList.length, lecturerList }
  },

  addClickScore: (call) => {
    findContestant(call).score += POINTS.started
  },

  addPlayScore: (call) => {
    const isLongEnough = Number(call.fields.playTime) >= MIN_PLAY_SECONDS
    if (!isLongEnough) rejectRequest('收听时长不足')
    findContestant(call).score += POINTS.playedForAMinute
  },

  addPlayAllScore: (call) => {
    findContestant(call).score += POINTS.playedToEnd
  },

  getActivityCommentList: (call) => {
    const { currentPage, pageSize } = call.fields
    const { comments } = findContestant(call)
    const rows = paginate([...comments].reverse(), currentPage, pageSize)
    return {
      total: comments.length,
      activityCommentPojoList: rows.map(({ userId, text, time }) => {
        const { nickName, headImgUrl } = getPerson(call.db, userId)
        return { nickName, headImgUrl, writeTime: inMilliseconds(Math.round(time)), commentContent: text }
      }),
    }
  },

  submitActivityComment: (call) => {
    const { userId } = requireWriter(call)
    const text = call.fields.commentContent?.trim()
    if (!text || text.length > MAX_COMMENT_LENGTH) rejectRequest('评论需要1到200个字')
    if (findForbiddenWords(text).length) rejectForbiddenWords()
    findContestant(call).comments.unshift({ userId, text, time: call.db.now() })
  },
})

function findContestant({ db, fields }: Call) {
  const contestant = contestants(db).find(({ id }) => id === Number(fields.lecturerId))
  const isInRunningContest = Number(fields.activityId) === RUNNING_CONTEST_ID
  return contestant && isInRunningContest ? contestant : rejectRequest('选手不存在')
}
