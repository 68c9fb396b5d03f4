import { refusedWordsIn, refuseWords, writer } from '../world/circle/conduct'
import { personOf, readers } from '../world/circle/people'
import { family, pageOf, refuse, type Call } from '../core/family'
import { clock, HOUR, inMs } from '../core/time'
import { slice } from '../core/world'
import { recording } from '../world/lessons/content'
import { shelve } from '../world/player/audio'

/** The story contest: who tells what, their scores, and the comments on them. */

const RUNNING = 31
const TO_COME = 32
const STORY = 13
const HEAD = '/static/campaign/contest-head.png'
const NO_PHONE = 201
const POINTS = { click: 1, play: 5, whole: 10 }

const joined = (first: string, second: string) => ({
  path: `/media/story-${first}.webm`,
  seconds: recording(first).seconds + recording(second).seconds,
})

const STORIES: Array<[title: string, score: number, sound: { path: string; seconds: number }]> = [
  ['那晚我没有发火', 23_680, joined('sleep', 'feelings')],
  ['从一顿早餐开始', 12_045, joined('breakfast', 'exercise')],
  ['把窗外还给孩子', 8632, recording('eyes')],
  ['小手洗干净了', 4210, recording('hands')],
  ['蹲下来以后', 1978, recording('feelings')],
  ['故事还在录制中', 0, { path: '', seconds: 0 }],
]

const PRAISE = [
  '听着听着就想到了自己家，谢谢你的分享。',
  '讲得真好，今晚就回去试试。',
  '声音很温暖，为你加油！',
  '原来改变可以从这么小的事开始。',
]
const SEEDED_COMMENTS = [23, 4, 2]

export const contestants = slice((world) =>
  STORIES.map(([title, score, { path, seconds }], i) => ({
    id: 3101 + i,
    teller: readers[i * 3],
    title,
    score,
    path,
    seconds,
    comments: Array.from({ length: SEEDED_COMMENTS[i] ?? 0 }, (_, n) => ({
      userId: readers[(n + i + 1) % readers.length].userId,
      text: PRAISE[(n + i) % PRAISE.length],
      time: world.now() - (n + 1) * 3.3 * HOUR,
    })),
  })),
)

// The player goes from the last row of a shelf to its first.
shelve(STORY, ({ world }) =>
  contestants(world)
    .filter(({ path }) => path)
    .map(({ id, title, path, seconds, teller }) => ({
      id,
      audioId: id,
      title,
      path,
      seconds,
      cover: teller.headImgUrl,
      columnName: teller.nickName,
    }))
    .reverse(),
)

function contestantOf({ world, fields }: Call) {
  const found = contestants(world).find(({ id }) => id === Number(fields.lecturerId))
  return found && Number(fields.activityId) === RUNNING ? found : refuse(1, '选手不存在')
}

export default family({
  getActivityLecturerList: ({ world, fields, member, origin }) => {
    const activityId = Number(fields.activityId)
    if (member && !member.telephone) refuse(NO_PHONE, '请先绑定手机号')
    if (activityId === TO_COME) return { activityImg: HEAD, activityStatus: 0, total: 0, lecturerList: [] }
    if (activityId !== RUNNING) refuse(1, '活动不存在')
    const lecturerList = contestants(world).map(({ id, teller, title, score, path, seconds, comments }, i) => ({
      id,
      activityId,
      headImg: teller.headImgUrl,
      userNumber: `${String(i + 1).padStart(2, '0')}号`,
      lecturerName: `${teller.nickName} · ${title}`,
      totalScore: score,
      homeworkCount: comments.length,
      playAddr: path && origin + path,
      duration: clock(seconds).slice(3),
    }))
    return {
      activityImg: HEAD,
      activityStatus: 1,
      total: lecturerList.length,
      lecturerList,
    }
  },

  addClickScore: (call) => {
    contestantOf(call).score += POINTS.click
  },
  addPlayScore: (call) => {
    if (!(Number(call.fields.playTime) >= 60)) refuse(1, '收听时长不足')
    contestantOf(call).score += POINTS.play
  },
  addPlayAllScore: (call) => {
    contestantOf(call).score += POINTS.whole
  },

  getActivityCommentList: (call) => {
    const { comments } = contestantOf(call)
    return {
      total: comments.length,
      activityCommentPojoList: pageOf([...comments].reverse(), call.fields.currentPage, call.fields.pageSize).map(
        ({ userId, text, time }) => {
          const { nickName, headImgUrl } = personOf(call.world, userId)
          return { nickName, headImgUrl, writeTime: inMs(Math.round(time)), commentContent: text }
        },
      ),
    }
  },

  submitActivityComment: (call) => {
    const { userId } = writer(call)
    const text = call.fields.commentContent?.trim()
    if (!text || text.length > 200) refuse(1, '评论需要1到200个字')
    if (refusedWordsIn(text).length) refuseWords()
    contestantOf(call).comments.unshift({ userId, text, time: call.world.now() })
  },
})
