/*
 * Defines the forums and builds the starting state of the circle for a world: posts, moderators,
 * muted users and follows. The post texts name their authors by position in the member list and
 * their age in minutes, and `write` turns these into user ids and times. Moderators and follows
 * use the same positions, so reordering the members changes who wrote, moderates and follows.
 */
import type { World } from '../core/world'
import { slice } from '../core/world'
import { homeworkPosts } from './homeworkPosts'
import { members } from '../core/members'
import type { Post } from './post'
import { postTexts, type PostText } from './postTexts'

export interface Forum {
  forumId: number
  forumName: string
  forumContent: string
  topic: string
  /** Red, green and blue. */
  backgroundColor: string
  forHelp?: 1
}

/**
 * The ids have gaps, so they are not positions in this array: id 8 comes right after 6.
 * `pictureOf` compares with 14 directly, so renumbering a forum affects it too.
 */
export const forums: Forum[] = [
  {
    forumId: 1,
    forumName: '育儿日常',
    forumContent: '家里的小事，都值得记下来。',
    topic: 'family',
    backgroundColor: '16,157,201',
  },
  {
    forumId: 2,
    forumName: '睡眠小屋',
    forumContent: '聊聊怎么睡得早、睡得香。',
    topic: 'sleep',
    backgroundColor: '106,92,205',
  },
  {
    forumId: 3,
    forumName: '情绪树洞',
    forumContent: '开心和不开心，这里都听。',
    topic: 'emotion',
    backgroundColor: '226,104,140',
  },
  {
    forumId: 4,
    forumName: '学习方法',
    forumContent: '少一点催促，多一点办法。',
    topic: 'study',
    backgroundColor: '47,124,214',
  },
  {
    forumId: 5,
    forumName: '互助问答',
    forumContent: '你的难题，也许有人刚刚走过。',
    topic: 'talk',
    backgroundColor: '226,126,48',
    forHelp: 1,
  },
  {
    forumId: 6,
    forumName: '爸爸来了',
    forumContent: '爸爸们的带娃现场。',
    topic: 'father',
    backgroundColor: '52,140,150',
  },
  {
    forumId: 8,
    forumName: '课程作业',
    forumContent: '学了就用，用了就说说。',
    topic: 'reading',
    backgroundColor: '59,148,94',
  },
  {
    forumId: 12,
    forumName: '健康饮食',
    forumContent: '今天家里吃什么？',
    topic: 'food',
    backgroundColor: '208,122,32',
  },
  {
    forumId: 13,
    forumName: '健康自测',
    forumContent: '先了解，再改变。',
    topic: 'eyes',
    backgroundColor: '30,150,140',
  },
  {
    forumId: 14,
    forumName: '小目标',
    forumContent: '一次一小步，天天都进步。',
    topic: 'habit',
    backgroundColor: '214,92,84',
  },
]

/** A picture that fits, for the kinds of content and the forums that have something of their own behind a post. */
const pictureOf = ({ about, forum }: PostText) => {
  // `about` starts with the kind and the id. The kind is an index into `topics`: 1 gives
  // `sleep-1.png`, and 6 or more falls back to `family-1.png`. Forum 14 ignores the kind and uses
  // the id, so 3 gives `habit-3.png`.
  const [kind = 0, id = 0] = about ?? []
  const topics = ['habit', 'sleep', 'study', 'emotion', 'father', 'phone']
  return forum === 14 ? `/static/square/habit-${id}.png` : `/static/cover/${topics[kind] ?? 'family'}-1.png`
}

/**
 * The post takes its id from the world before its comments do, so reordering these fields changes
 * who gets which id. An `ago` of 90 puts the post 5,400,000 milliseconds before now. A single
 * photo comes from the `photo` folder, two or more from `square`.
 */
function write(text: PostText, world: World): Post {
  const all = members(world).all
  const { about } = text
  const photos = (text.photos ?? '').split(' ').filter(Boolean)
  return {
    postId: world.id(),
    userId: all[text.by].userId,
    forumId: text.forum,
    written: world.now() - text.ago * 60_000,
    content: text.text,
    images: photos.map((name) => `/static/${photos.length > 1 ? 'square' : 'photo'}/${name}.png`),
    picked: text.picked ?? 0,
    state: text.state ?? 1,
    likes: text.likes,
    likedBy: new Set(),
    shares: text.shares ?? 0,
    comments: (text.comments ?? []).map(([by, comment]) => ({
      commentId: world.id(),
      userId: all[by].userId,
      comment,
    })),
    about: about && { type: about[0], id: about[1], name: about[2], picture: pictureOf(text), learners: about[3] ?? 0 },
  }
}

/**
 * The first member starts out following three others, among them the moderator at position 7.
 */
export const circle = slice((world) => ({
  posts: [...postTexts.map((text) => write(text, world)), ...homeworkPosts(world)],
  /** Who looks after the circle: 林老师. */
  moderators: new Set([members(world).all[7].userId]),
  muted: new Set<number>(),
  /** Whom a member follows. */
  follows: new Map([[members(world).all[0].userId, new Set([1, 7, 8].map((i) => members(world).all[i].userId))]]),
}))
