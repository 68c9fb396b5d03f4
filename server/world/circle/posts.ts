import type { Comment, Post, Reply, Writing } from './post'
import { seedPosts } from './seedPosts'
import { refuse } from '../../core/family'
import { slice, type World } from '../../core/world'

/**
 * What is written in the circle. Other subjects publish here too; who may, and with which words, `conduct.ts` says.
 *
 *     const { userId } = writer(call)
 *     const post = publishPost(world, { userId, forumId: FORUM.DIET, content, images })
 */
export const circle = slice((world) => ({ posts: seedPosts(world) }))

export const GONE = { FOR_GOOD: 30002, POST: 30003, COMMENT: 30004, REPLY: 30005 } as const

export const shownPosts = (world: World) => circle(world).posts.filter(({ state }) => state !== 0)

const seeders: Array<(world: World) => unknown> = []
/** A subject whose seeds hold posts names what writes them, once. */
export const seedsPosts = (seeder: (world: World) => unknown) => void seeders.push(seeder)
/** For a member's totals: `shownPosts` holds a subject's seeds only once that subject was asked for something. */
export function everyPost(world: World) {
  for (const seed of seeders) seed(world)
  return shownPosts(world)
}

/** The store takes no emoji. */
export const withoutEmoji = (text: string) => text.replace(/[\p{Extended_Pictographic}\u200d\ufe0f]/gu, '')
/** In comments it also joins blanks. */
const joined = (text: string) => withoutEmoji(text).replace(/ {2,}/g, ' ')

type Id = number | string | undefined
type Words = Pick<Writing, 'userId' | 'content'>
const writing = (world: World) => ({ written: world.now(), likes: 0, likedBy: new Map<number, number>() })

export function publishPost(world: World, what: Words & Pick<Post, 'forumId'> & Partial<Post>): Post {
  const post: Post = {
    ...writing(world),
    postId: world.id(),
    images: [],
    picked: 0,
    state: 1,
    shares: 0,
    comments: [],
    ...what,
    content: withoutEmoji(what.content),
  }
  circle(world).posts.push(post)
  return post
}

export function postOf(world: World, id: Id): Post {
  const post = circle(world).posts.find(({ postId }) => postId === Number(id)) ?? refuse(GONE.FOR_GOOD, '该帖子不存在')
  return post.state === 0 ? refuse(GONE.POST, '该帖子已被删除或无法查看') : post
}

/** Shields or deletes: nobody sees it again. */
export function hidePost(post: Post) {
  post.state = 0
}

type Deleted = (world: World, post: Post) => void
const afterDeletion: Deleted[] = []
/** For subjects whose own rows hang on a post. */
export const whenDeleted = (run: Deleted) => void afterDeletion.push(run)

/** Its writer takes it back. */
export function deletePost(world: World, post: Post) {
  hidePost(post)
  post.deleted = true
  for (const run of afterDeletion) run(world, post)
}

type Featured = (world: World, post: Post) => void
const afterFeaturing: Featured[] = []
/** Also when the mark is taken away. */
export const whenFeatured = (run: Featured) => void afterFeaturing.push(run)

type Commented = (world: World, post: Post, comment: Comment) => void
const afterCommenting: Commented[] = []
export const whenCommented = (run: Commented) => void afterCommenting.push(run)

/** A member sends a comment, where `addComment` alone only puts one there. */
export function commentOn(world: World, post: Post, words: Words) {
  const comment = addComment(world, post, words)
  for (const run of afterCommenting) run(world, post, comment)
}

export function featurePost(world: World, post: Post, moderatorId: number, featured: boolean) {
  post.picked = featured ? 1 : 0
  post.pickedBy = featured ? { userId: moderatorId, time: world.now() } : undefined
  for (const run of afterFeaturing) run(world, post)
}

export function addComment(world: World, post: Post, words: Words & Partial<Comment>): Comment {
  const comment = { ...writing(world), commentId: world.id(), replies: [], ...words, content: joined(words.content) }
  post.comments.push(comment)
  return comment
}

export function addReply(world: World, comment: Comment, words: Words & Partial<Reply>): Reply {
  const reply = { ...writing(world), replyId: world.id(), ...words, content: joined(words.content) }
  comment.replies.push(reply)
  return reply
}

/** A comment with its post, among all posts or under the one that the caller names. */
export function commentOf(world: World, id: Id, postId?: Id): { post: Post; comment: Comment } {
  for (const post of postId ? [postOf(world, postId)] : shownPosts(world)) {
    const comment = post.comments.find(({ commentId }) => commentId === Number(id))
    if (comment) return { post, comment }
  }
  return refuse(GONE.COMMENT, '该评论已被删除或无法查看')
}

export const replyOf = (comments: Comment[], id: Id): Reply =>
  comments.flatMap(({ replies }) => replies).find(({ replyId }) => replyId === Number(id)) ??
  refuse(GONE.REPLY, '该回复已被删除或无法查看')

export function removeComment(post: Post, comment: Comment) {
  post.comments = post.comments.filter((one) => one !== comment)
}

export function removeReply(post: Post, reply: Reply) {
  for (const comment of post.comments) comment.replies = comment.replies.filter((one) => one !== reply)
}

/** Everything that was written under a post: comments and replies. */
export const answersTo = (post: Post): Writing[] => post.comments.flatMap((comment) => [comment, ...comment.replies])

export const likesOf = ({ likes, likedBy }: Writing) => likes + likedBy.size

export function setLike(world: World, { likedBy }: Writing, userId: number, liked: boolean) {
  if (liked) likedBy.set(userId, likedBy.get(userId) ?? world.now())
  else likedBy.delete(userId)
}
