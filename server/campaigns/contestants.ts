/** The contestants of the storytelling contest, with the comments on their stories. */

import { defineTable, type Database } from '../core/database'
import { HOUR } from '../core/time'
import { readers, type Person } from '../database/circle/people'
import type { Recording } from '../database/lessons/lesson'
import { getRecording } from '../database/lessons/recordings'

interface StoryComment {
  userId: number
  text: string
  createdAt: number
}

interface Contestant extends Recording {
  id: number
  person: Person
  /** The title of the story. */
  title: string
  /** The points that the contestant has got from listeners. */
  score: number
  /** The oldest comment is the first. */
  comments: StoryComment[]
}

interface StorySeed {
  title: string
  score: number
  recording: Recording
  commentCount?: number
}

const FIRST_ID = 3101
const NO_RECORDING: Recording = { path: '', seconds: 0 }
const HOURS_BETWEEN_COMMENTS = 3
const COMMENT_TEXTS = [
  '听着听着就想到了自己家，谢谢你的分享。',
  '讲得真好，今晚就回去试试。',
  '声音很温暖，为你加油！',
  '原来改变可以从这么小的事开始。',
]

const STORIES: StorySeed[] = [
  { title: '那晚我没有发火', score: 23_680, recording: getJoinedRecording('sleep', 'feelings'), commentCount: 23 },
  { title: '从一顿早餐开始', score: 12_045, recording: getJoinedRecording('breakfast', 'exercise'), commentCount: 4 },
  { title: '把窗外还给孩子', score: 8632, recording: getRecording('eyes'), commentCount: 2 },
  { title: '小手洗干净了', score: 4210, recording: getRecording('hands') },
  { title: '蹲下来以后', score: 1978, recording: getRecording('feelings') },
  { title: '故事还在录制中', score: 0, recording: NO_RECORDING },
]

export const getContestants = defineTable((db) =>
  STORIES.map(({ title, score, recording, commentCount = 0 }, index): Contestant => {
    const person = readers[index * 3] // Any readers will do.
    return {
      id: FIRST_ID + index,
      person,
      title,
      score,
      ...recording,
      comments: createSeedComments(db, person, index, commentCount),
    }
  }),
)

/**
 * Creates the comments on a story. Each story starts with a different reader and text, so that the comments differ.
 * Contestants don't comment on their own stories.
 */
function createSeedComments(db: Database, contestant: Person, storyIndex: number, count: number): StoryComment[] {
  const commenters = readers.filter((reader) => reader !== contestant)
  return Array.from({ length: count }, (_, index) => ({
    userId: commenters[(storyIndex + index) % commenters.length].userId,
    text: COMMENT_TEXTS[(storyIndex + index) % COMMENT_TEXTS.length],
    createdAt: db.now() - (count - index) * HOURS_BETWEEN_COMMENTS * HOUR,
  }))
}

/**
 * Returns a longer recording, which consists of two others. Its file in `server/media` is named after the first one.
 */
function getJoinedRecording(first: string, second: string): Recording {
  return {
    path: `/media/story-${first}.webm`,
    seconds: getRecording(first).seconds + getRecording(second).seconds,
  }
}
