/*
 * Turns two lists of texts, homework and messages, into seed posts through one shared function,
 * which homework entries reach with their course as the subject.
 */
import { FORUM } from '../database/circle/forums'
import type { Post } from '../database/circle/post'
import { seedPost } from '../database/circle/seedPosts'
import type { Database } from '../core/database'
import { aboutLesson, SUBJECTS } from './about'
import { homework } from './homeworkPosts'
import { FIRST_MESSAGE, messages, type MessageText } from './messages'

const FIRST_HOMEWORK = 90_001

function writeUnder(db: Database, postId: number, { under: [word, id], ago, unlisted, ...text }: MessageText): Post {
  // 30 likes give 2 shares, and fewer than 12 give none.
  const post = { ...text, forum: FORUM.HOMEWORK, ago: ago * 60, shares: Math.floor(text.likes / 12) }
  return { ...seedPost(db, postId, post, aboutLesson(SUBJECTS[word], id)), unlisted }
}

/**
 * Ids follow list positions, so inserting an entry in the middle shifts the later ids.
 */
export const seedHomework = (db: Database): Post[] => [
  ...homework.map((text, i) => writeUnder(db, FIRST_HOMEWORK + i, { ...text, under: ['course', text.course] })),
  ...messages.map((text, i) => writeUnder(db, FIRST_MESSAGE + i, text)),
]
