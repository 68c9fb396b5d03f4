/*
 * Turns the written texts into the posts that a world starts with, complete with comments,
 * replies, likes and features. Times are reckoned back from the world's clock, and whatever
 * followed a post is spread between its writing and now, so nothing lies in the future. `circle`
 * in `posts.ts` calls `seedPosts` to make its list, and other subjects add theirs through
 * `bringsPosts`.
 */
import { MINUTE } from '../../core/time'
import { checkPosts } from './checkPosts'
import { FORUM } from './forums'
import type { About, Comment, Post, Writing } from './post'
import { postTexts, type CommentText, type PostText } from './postTexts'
import { members } from '../../core/members'
import type { World } from '../../core/world'

/** The seeded posts keep their ids, so that addresses can be written down. */
const FIRST_POST = 80_001
/**
 * Ids count up by place in each list, so a text put in the middle shifts all later ids. The two
 * ranges meet after 7000 posts.
 */
const FIRST_CHECK_POST = 87_001
/**
 * A place in the list of members, not a user id.
 */
const TEACHER = 7

function aboutOf({ about, forum }: PostText): About | undefined {
  if (!about) return undefined
  const [type, id, name, learners = 0] = about
  const topics = ['habit', 'sleep', 'study', 'emotion', 'father', 'phone']
  // Type 2 gives `study-1.png`; type 8 is past the end of `topics` and gives `family-1.png`.
  const picture =
    forum === FORUM.SMALL_TARGET ? `/static/square/habit-${id}.png` : `/static/cover/${topics[type] ?? 'family'}-1.png`
  return { type, id, name, learners, picture }
}

/** Spreads what followed evenly over the time between `since` and now. */
const between = (world: World, since: number, place: number, count: number) =>
  since + Math.round(((world.now() - since) * (place + 1)) / (count + 1))

/** The last of the likes has a name, so that its writer hears of it. */
function writing(world: World, by: number, content: string, written: number, likes: number): Writing {
  const { all } = members(world)
  // Picks the same fan each time, from places 2 to 14: writer 3 with 20 characters gives 23 % 13 +
  // 2 = 12.
  const fan = all[((by + content.length) % 13) + 2]
  // Writers don't like their own words. A named like is taken off the number, so 5 becomes 4 plus
  // one name and `likesOf` still says 5.
  const named = likes > 0 && fan !== all[by]
  return {
    userId: all[by].userId,
    content,
    written,
    likes: likes - Number(named),
    likedBy: new Map(named ? [[fan.userId, between(world, written, 0, 2)]] : []),
  }
}

function commentsOf(world: World, texts: CommentText[], since: number): Comment[] {
  return texts.map(([by, text, replies = []], place) => {
    // Three comments on a post from 400 minutes ago land 300, 200 and 100 minutes ago; replies are
    // spread likewise from their comment on.
    const written = between(world, since, place, texts.length)
    return {
      ...writing(world, by, text, written, text.length % 7),
      commentId: world.id(),
      replies: replies.map(([who, words, to], i) => ({
        ...writing(world, who, words, between(world, written, i, replies.length), words.length % 3),
        replyId: world.id(),
        toUserId: to === undefined ? undefined : members(world).all[to].userId,
      })),
    }
  })
}

export function seedPost(world: World, postId: number, text: PostText, about = aboutOf(text)): Post {
  // Splitting an empty text leaves one empty name, which would become a picture without the
  // filter.
  const photos = (text.photos ?? '').split(' ').filter(Boolean)
  const written = world.now() - text.ago * MINUTE
  return {
    ...writing(world, text.by, text.text, written, text.likes),
    postId,
    forumId: text.forum,
    images: photos.map((name) => `/static/${photos.length > 1 ? 'square' : 'photo'}/${name}.png`),
    picked: text.picked ?? 0,
    pickedBy: text.picked && { userId: members(world).all[TEACHER].userId, time: between(world, written, 0, 1) },
    state: text.state ?? 1,
    shares: text.shares ?? 0,
    comments: commentsOf(world, text.comments ?? [], written),
    about,
  }
}

/**
 * Must be filled before a world's posts are first asked for, as they are seeded together.
 */
const others: Array<(world: World) => Post[]> = []
/** A subject under whose contents members have written from the start brings those posts, once. */
export const bringsPosts = (seed: (world: World) => Post[]) => void others.push(seed)

/**
 * `tips.ts` picks the first, second and fourth post by place, so the order of `postTexts` matters.
 */
export const seedPosts = (world: World): Post[] => [
  ...postTexts.map((text, i) => seedPost(world, FIRST_POST + i, text)),
  ...checkPosts.map(({ check, ...text }, i) => ({ ...seedPost(world, FIRST_CHECK_POST + i, text), check })),
  ...others.flatMap((seed) => seed(world)),
]
