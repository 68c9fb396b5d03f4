import type { Database } from '../../core/database'
import { MINUTE } from '../../core/time'
import { users } from '../../core/users'
import { checkPosts } from './checkPosts'
import { FORUM } from './forums'
import type { About, Comment, Post, UserText } from './post'
import { postTexts, type CommentText, type PostText } from './postTexts'

/** Creates the posts of the seed data. Their ids are always the same, so tests and links can use them. */

const FIRST_POST_ID = 80_001
const FIRST_CHECK_POST_ID = 87_001
/** The index of the user who features posts. */
const MODERATOR = 7

const seeders: Array<(db: Database) => Post[]> = []
/** Registers a function that creates further posts, about the content of another subject. */
export const registerSeedPosts = (seeder: (db: Database) => Post[]) => void seeders.push(seeder)

export const seedPosts = (db: Database): Post[] => [
  ...postTexts.map((text, index) => seedPost(db, FIRST_POST_ID + index, text)),
  ...checkPosts.map(({ check, ...text }, index) => ({ ...seedPost(db, FIRST_CHECK_POST_ID + index, text), check })),
  ...seeders.flatMap((createPosts) => createPosts(db)),
]

export function seedPost(db: Database, postId: number, text: PostText, about = createAbout(text)): Post {
  const writtenAt = db.now() - text.ago * MINUTE
  const photos = (text.photos ?? '').split(' ').filter(Boolean)
  const photoFolder = photos.length > 1 ? 'square' : 'photo'
  return {
    ...createUserText(db, text.by, text.text, writtenAt, text.likes),
    postId,
    forumId: text.forum,
    images: photos.map((name) => `/static/${photoFolder}/${name}.png`),
    picked: text.picked ?? 0,
    pickedBy: text.picked && { userId: users(db).all[MODERATOR].userId, time: spreadTime(db, writtenAt, 0, 1) },
    state: text.state ?? 1,
    shares: text.shares ?? 0,
    comments: createComments(db, text.comments ?? [], writtenAt),
    about,
  }
}

/** By the `type` of the lesson. */
const COVER_TOPICS = ['habit', 'sleep', 'study', 'emotion', 'father', 'phone']

function createAbout({ about, forum }: PostText): About | undefined {
  if (!about) return undefined
  const [type, id, name, learners = 0] = about
  const smallTargetPicture = `/static/square/habit-${id}.png`
  const lessonPicture = `/static/cover/${COVER_TOPICS[type] ?? 'family'}-1.png`
  return { type, id, name, learners, picture: forum === FORUM.SMALL_TARGET ? smallTargetPicture : lessonPicture }
}

function createComments(db: Database, texts: CommentText[], postWrittenAt: number): Comment[] {
  return texts.map(([userIndex, text, replies = []], index) => {
    const writtenAt = spreadTime(db, postWrittenAt, index, texts.length)
    return {
      ...createUserText(db, userIndex, text, writtenAt, text.length % 7),
      commentId: db.createId(),
      replies: replies.map(([replierIndex, reply, toUserIndex], replyIndex) => {
        const replyWrittenAt = spreadTime(db, writtenAt, replyIndex, replies.length)
        return {
          ...createUserText(db, replierIndex, reply, replyWrittenAt, reply.length % 3),
          replyId: db.createId(),
          toUserId: toUserIndex === undefined ? undefined : users(db).all[toUserIndex].userId,
        }
      }),
    }
  })
}

/** One of the likes is by another user. So the author gets a message about it. */
function createUserText(db: Database, userIndex: number, content: string, writtenAt: number, likes: number): UserText {
  const { all } = users(db)
  const author = all[userIndex]
  const fan = all[((userIndex + content.length) % 13) + 2]
  const hasFan = likes > 0 && fan !== author
  return {
    userId: author.userId,
    content,
    writtenAt,
    likes: hasFan ? likes - 1 : likes,
    likedBy: new Map(hasFan ? [[fan.userId, spreadTime(db, writtenAt, 0, 2)]] : []),
  }
}

/** Spreads `count` events evenly over the time from `since` until now, and returns the time of the one at `index`. */
const spreadTime = (db: Database, since: number, index: number, count: number) =>
  since + Math.round(((db.now() - since) * (index + 1)) / (count + 1))
