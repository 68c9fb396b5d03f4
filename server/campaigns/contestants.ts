import { defineTable, type Database } from '../core/database'
import { HOUR } from '../core/time'
import { readers, type Person } from '../database/circle/people'
import type { Recording } from '../database/lessons/lesson'
import { getRecording } from '../database/lessons/recordings'

/** The contestants of the storytelling contest, with the comments on their stories. */

interface Comment {
  userId: number
  text: string
  createdAt: number
}

interface Contestant extends Recording {
  id: number
  person: Person
  title: string
  score: number
  /** The newest comment is the first. */
  comments: Comment[]
}

const FIRST_ID = 3101
const NO_RECORDING: Recording = { path: '', seconds: 0 }

interface StorySeed {
  title: string
  score: number
  recording: Recording
  commentCount?: number
}

const STORIES: StorySeed[] = [
  { title: '那晚我没有发火', score: 23_680, recording: getJoinedRecording('sleep', 'feelings'), commentCount: 23 },
  { title: '从一顿早餐开始', score: 12_045, recording: getJoinedRecording('breakfast', 'exercise'), commentCount: 4 },
  { title: '把窗外还给孩子', score: 8632, recording: getRecording('eyes'), commentCount: 2 },
  { title: '小手洗干净了', score: 4210, recording: getRecording('hands') },
  { title: '蹲下来以后', score: 1978, recording: getRecording('feelings') },
  { title: '故事还在录制中', score: 0, recording: NO_RECORDING },
]

/** `server/media` has a file in which the two recordings follow each other. */
function getJoinedRecording(first: string, second: string): Recording {
  return {
    path: `/media/story-${first}.webm`,
    seconds: getRecording(first).seconds + getRecording(second).seconds,
  }
}

const COMMENT_TEXTS = [
  '听着听着就想到了自己家，谢谢你的分享。',
  '讲得真好，今晚就回去试试。',
  '声音很温暖，为你加油！',
  '原来改变可以从这么小的事开始。',
]
const HOURS_BETWEEN_COMMENTS = 3.3

export const getContestants = defineTable((db) =>
  STORIES.map(({ title, score, recording, commentCount = 0 }, index): Contestant => ({
    id: FIRST_ID + index,
    person: readers[index * 3],
    title,
    score,
    ...recording,
    comments: createSeedComments(db, index, commentCount),
  })),
)

/** Each contestant's comments start with another text and another reader. */
function createSeedComments(db: Database, contestantIndex: number, commentCount: number): Comment[] {
  return Array.from({ length: commentCount }, (_, index) => ({
    userId: readers[(index + contestantIndex + 1) % readers.length].userId,
    text: COMMENT_TEXTS[(index + contestantIndex) % COMMENT_TEXTS.length],
    createdAt: Math.round(db.now() - (index + 1) * HOURS_BETWEEN_COMMENTS * HOUR),
  }))
}
