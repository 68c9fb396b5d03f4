import { FORUM } from '../world/circle/forums'
import type { Post } from '../world/circle/post'
import { seedPost } from '../world/circle/seedPosts'
import type { World } from '../core/world'
import { aboutLesson, SUBJECTS } from './about'
import { homework } from './homeworkPosts'
import { FIRST_MESSAGE, messages, type MessageText } from './messages'

const FIRST_HOMEWORK = 90_001

function writeUnder(world: World, postId: number, { under: [word, id], ago, unlisted, ...text }: MessageText): Post {
  const post = { ...text, forum: FORUM.HOMEWORK, ago: ago * 60, shares: Math.floor(text.likes / 12) }
  return { ...seedPost(world, postId, post, aboutLesson(SUBJECTS[word], id)), unlisted }
}

export const seedHomework = (world: World): Post[] => [
  ...homework.map((text, i) => writeUnder(world, FIRST_HOMEWORK + i, { ...text, under: ['course', text.course] })),
  ...messages.map((text, i) => writeUnder(world, FIRST_MESSAGE + i, text)),
]
