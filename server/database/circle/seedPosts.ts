/** Creates the posts of the seed data. Their ids are always the same, so tests and links can rely on them. */

import { POST_LESSON_TYPE, POST_STATUS } from '../../../src/apis/records/circle'
import type { Database } from '../../core/database'
import { MINUTE } from '../../core/time'
import { getUsers, type User } from '../../core/users'
import { FORUM } from './forums'
import { initialPosts } from './initialPosts'
import type { Comment, Post, PostTopic, Reply, UserText } from './post'
import { selfCheckPosts } from './selfCheckPosts'
import { getWriter, type WriterName } from './writers'

/**
 * A reply to a comment. If it answers another reply instead of the comment, `repliesTo` is the author of that reply.
 */
type SeedReply = [author: WriterName, text: string, repliesTo?: WriterName]

/** A comment with its replies, such as `['糖糖妈', '太棒了！', [['小鹿妈妈', '谢谢']]]`. */
export type SeedComment = [author: WriterName, text: string, replies?: SeedReply[]]

export interface SeedPost extends Partial<Pick<Post, 'status' | 'isFeatured' | 'selfCheck'>> {
  author: WriterName
  forumId: number
  minutesAgo: number
  text: string
  /** Names such as `family-2`, without folder and extension. */
  pictures?: string[]
  likeCount: number
  shareCount?: number
  comments?: SeedComment[]
  /** `createSeedPost` adds the picture. */
  topic?: Omit<PostTopic, 'picture'>
}

const FIRST_POST_ID = 80_001
const FIRST_SELF_CHECK_POST_ID = 87_001

type CreatePosts = (db: Database) => Post[]
const postCreators: CreatePosts[] = []

/**
 * Lets another feature add posts to the seed data. For example, homework and comments on short videos are stored as
 * posts. Call this at the top level of a module, because all seed posts are created together.
 */
export function registerSeedPosts(createPosts: CreatePosts) {
  postCreators.push(createPosts)
}

export const createSeedPosts = (db: Database): Post[] => [
  ...initialPosts.map((seed, index) => createSeedPost(db, FIRST_POST_ID + index, seed)),
  ...selfCheckPosts.map((seed, index) => createSeedPost(db, FIRST_SELF_CHECK_POST_ID + index, seed)),
  ...postCreators.flatMap((createPosts) => createPosts(db)),
]

/**
 * Creates a post from its seed. Features whose topics have pictures of their own pass a complete `topic`, instead of
 * one in the seed.
 */
export function createSeedPost(db: Database, postId: number, seed: SeedPost, topic = createTopic(seed)): Post {
  const { author, forumId, minutesAgo, text, likeCount, selfCheck } = seed
  const { status = POST_STATUS.NORMAL, isFeatured = false, shareCount = 0, pictures = [], comments = [] } = seed
  const writtenAt = db.now() - minutesAgo * MINUTE
  const moderatorId = getWriter(db, '林老师').userId
  return {
    ...createSeedText(db, { author, text, writtenAt, likeCount }),
    postId,
    forumId,
    images: getPictureUrls(pictures),
    isFeatured,
    featuredBy: isFeatured ? { userId: moderatorId, time: getTimeSince(db, writtenAt, 1 / 2) } : undefined,
    status,
    shareCount,
    comments: createComments(db, comments, writtenAt),
    topic,
    selfCheck,
  }
}

/**
 * Returns the pictures in the format in which the app shows them: 4:3 for a single picture, and squares for several.
 */
function getPictureUrls(names: string[]): string[] {
  const folder = names.length === 1 ? 'photo' : 'square'
  return names.map((name) => `/static/${folder}/${name}.png`)
}

const LESSON_COVERS: Record<number, string> = {
  [POST_LESSON_TYPE.COURSE]: 'sleep-1',
  [POST_LESSON_TYPE.ARTICLE]: 'study-1',
  [POST_LESSON_TYPE.AUDIO]: 'emotion-1',
  [POST_LESSON_TYPE.VIDEO]: 'father-1',
  [POST_LESSON_TYPE.LECTURE]: 'phone-1',
}
const SELF_CHECK_COVER = 'habit-1'

function createTopic({ topic, forumId }: SeedPost): PostTopic | undefined {
  if (!topic) return undefined
  if (forumId === FORUM.GOAL) return { ...topic, picture: `/static/square/habit-${topic.id}.png` }
  const cover = topic.lessonType ? LESSON_COVERS[topic.lessonType] : SELF_CHECK_COVER
  return { ...topic, picture: `/static/cover/${cover}.png` }
}

const createComments = (db: Database, seeds: SeedComment[], postWrittenAt: number): Comment[] =>
  seeds.map(([author, text, replies = []], index) => {
    const writtenAt = spreadOverTimeSince(db, postWrittenAt, index, seeds.length)
    return {
      ...createSeedText(db, { author, text, writtenAt, likeCount: inventLikeCount(text, 6) }),
      commentId: db.createId(),
      replies: createReplies(db, replies, writtenAt),
    }
  })

const createReplies = (db: Database, seeds: SeedReply[], commentWrittenAt: number): Reply[] =>
  seeds.map(([author, text, repliesTo], index) => {
    const writtenAt = spreadOverTimeSince(db, commentWrittenAt, index, seeds.length)
    return {
      ...createSeedText(db, { author, text, writtenAt, likeCount: inventLikeCount(text, 2) }),
      replyId: db.createId(),
      toUserId: repliesTo && getWriter(db, repliesTo).userId,
    }
  })

/** Returns a number from 0 to `maxCount`. It looks random, but is always the same for the same text. */
const inventLikeCount = (text: string, maxCount: number) => text.length % (maxCount + 1)

interface SeedText extends Pick<SeedPost, 'author' | 'text' | 'likeCount'> {
  writtenAt: number
}

/**
 * Creates the text of a post, comment or reply, with its likes. Most likes are anonymous. But one is by another user,
 * so that the author gets a message about it.
 */
function createSeedText(db: Database, { author: authorName, text, writtenAt, likeCount }: SeedText): UserText {
  const author = getWriter(db, authorName)
  const liker = chooseLiker(db, author, text)
  const likedBy = new Map<number, number>()
  if (likeCount > 0 && liker !== author) likedBy.set(liker.userId, getTimeSince(db, writtenAt, 1 / 3))
  return { userId: author.userId, content: text, writtenAt, likedBy, anonymousLikeCount: likeCount - likedBy.size }
}

/** Chooses the user who likes a text. The choice looks random, but is always the same. It may be the author. */
function chooseLiker(db: Database, author: User, content: string): User {
  const users = getUsers(db)
  // Leaves out the first two users, `main` and `teamLeader`, so that they can still like these texts. The last users in
  // the list, such as `newUser`, have no data, and so no likes either.
  const likers = users.slice(2, 15)
  return likers[(users.indexOf(author) + content.length) % likers.length]
}

/** Returns the time of one of `count` texts, which were written at equal intervals between `startedAt` and now. */
const spreadOverTimeSince = (db: Database, startedAt: number, index: number, count: number) =>
  getTimeSince(db, startedAt, (index + 1) / (count + 1))

/** Returns a time between `startedAt` (for the fraction 0) and now (for 1). */
const getTimeSince = (db: Database, startedAt: number, fraction: number) =>
  startedAt + Math.round((db.now() - startedAt) * fraction)
