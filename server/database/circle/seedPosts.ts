import { POST_LESSON_TYPE, POST_STATUS } from '../../../src/apis/records/circle'
import type { Database } from '../../core/database'
import { MINUTE } from '../../core/time'
import { getUsers, type User } from '../../core/users'
import { FORUM } from './forums'
import { initialPosts } from './initialPosts'
import type { About, Comment, Post, Reply, UserText } from './post'
import { selfCheckPosts } from './selfCheckPosts'
import { getWriter, type WriterName } from './writers'

/** Creates the posts of the seed data. Their ids are always the same, so tests and links can rely on them. */

/** A conversation reads like a transcript: `['糖糖妈', '太棒了！', [['小鹿妈妈', '谢谢']]]`. */
type SeedReply = [author: WriterName, text: string, repliesTo?: WriterName]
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
  about?: Omit<About, 'picture'>
}

const FIRST_POST_ID = 80_001
const FIRST_SELF_CHECK_POST_ID = 87_001

type PostSource = (db: Database) => Post[]
const postSources: PostSource[] = []
/** Adds the seed posts of another subject. They are created together with those of the circle. */
export function addSeedPosts(createPosts: PostSource) {
  postSources.push(createPosts)
}

export const createSeedPosts = (db: Database): Post[] => [
  ...initialPosts.map((seed, index) => createSeedPost(db, FIRST_POST_ID + index, seed)),
  ...selfCheckPosts.map((seed, index) => createSeedPost(db, FIRST_SELF_CHECK_POST_ID + index, seed)),
  ...postSources.flatMap((createPosts) => createPosts(db)),
]

/** `about` replaces what the seed says the post is about. */
export function createSeedPost(db: Database, postId: number, seed: SeedPost, about = createAbout(seed)): Post {
  const { author, forumId, minutesAgo, text, pictures = [], isFeatured = false } = seed
  const writtenAt = db.now() - minutesAgo * MINUTE
  const pictureFolder = pictures.length > 1 ? 'square' : 'photo'
  return {
    ...createSeedText(db, author, text, writtenAt, seed.likeCount),
    postId,
    forumId,
    images: pictures.map((name) => `/static/${pictureFolder}/${name}.png`),
    isFeatured,
    featuredBy: isFeatured
      ? { userId: getWriter(db, '林老师').userId, time: spreadTime(db, writtenAt, 0, 1) }
      : undefined,
    status: seed.status ?? POST_STATUS.NORMAL,
    shareCount: seed.shareCount ?? 0,
    comments: createComments(db, seed.comments ?? [], writtenAt),
    about,
    selfCheck: seed.selfCheck,
  }
}

const LESSON_COVERS: Record<number, string> = {
  [POST_LESSON_TYPE.COURSE]: 'sleep-1',
  [POST_LESSON_TYPE.ARTICLE]: 'study-1',
  [POST_LESSON_TYPE.AUDIO]: 'emotion-1',
  [POST_LESSON_TYPE.VIDEO]: 'father-1',
  [POST_LESSON_TYPE.LECTURE]: 'phone-1',
}

function createAbout({ about, forumId }: SeedPost): About | undefined {
  if (!about) return undefined
  if (forumId === FORUM.GOAL) return { ...about, picture: `/static/square/habit-${about.id}.png` }
  const cover = about.lessonType ? LESSON_COVERS[about.lessonType] : 'habit-1'
  return { ...about, picture: `/static/cover/${cover}.png` }
}

/** The length of a comment decides the number of its likes, so that this number is always the same. */
const createComments = (db: Database, seeds: SeedComment[], postWrittenAt: number): Comment[] =>
  seeds.map(([author, text, replies = []], index) => {
    const writtenAt = spreadTime(db, postWrittenAt, index, seeds.length)
    return {
      ...createSeedText(db, author, text, writtenAt, text.length % 7),
      commentId: db.createId(),
      replies: createReplies(db, replies, writtenAt),
    }
  })

const createReplies = (db: Database, seeds: SeedReply[], commentWrittenAt: number): Reply[] =>
  seeds.map(([author, text, repliesTo], index) => {
    const writtenAt = spreadTime(db, commentWrittenAt, index, seeds.length)
    return {
      ...createSeedText(db, author, text, writtenAt, text.length % 3),
      replyId: db.createId(),
      toUserId: repliesTo && getWriter(db, repliesTo).userId,
    }
  })

/** Most likes are anonymous. But one is by another user, so that the author gets a message about it. */
function createSeedText(
  db: Database,
  authorName: WriterName,
  content: string,
  writtenAt: number,
  likeCount: number,
): UserText {
  const author = getWriter(db, authorName)
  const fan = chooseFan(db, author, content)
  const hasFan = likeCount > 0 && fan !== author
  return {
    userId: author.userId,
    content,
    writtenAt,
    anonymousLikeCount: hasFan ? likeCount - 1 : likeCount,
    likedBy: new Map(hasFan ? [[fan.userId, spreadTime(db, writtenAt, 0, 2)]] : []),
  }
}

const FIRST_FAN_INDEX = 2
const FAN_COUNT = 13

/** Chooses the user who likes a text. The choice looks random, but is always the same. It may be the author. */
function chooseFan(db: Database, author: User, content: string): User {
  const { all } = getUsers(db)
  return all[FIRST_FAN_INDEX + ((all.indexOf(author) + content.length) % FAN_COUNT)]
}

/** Spreads `count` events evenly over the time from `since` until now, and returns the time of the event at `index`. */
const spreadTime = (db: Database, since: number, index: number, count: number) =>
  since + Math.round(((db.now() - since) * (index + 1)) / (count + 1))
