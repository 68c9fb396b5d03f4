import {
  getAttentionMainPageForum,
  getAttentionPostsList,
  getHotPostsList,
  getLearningCircleForumList,
  getNewestPostsList,
} from '@/apis/circle'
import type { CircleForum } from '@/apis/records/circle'
import { listOf } from '@/utils/lists'

export interface StripForum extends CircleForum {
  picture?: string
}
interface Feed {
  posts: typeof getNewestPostsList
  forums(): Promise<StripForum[]>
}

const QUIET = { ignoreToast: true }

export const FEEDS = {
  newest: {
    posts: getNewestPostsList,
    forums: async () =>
      listOf(await getLearningCircleForumList({}, QUIET)).map((forum) => ({ ...forum, picture: forum.masterImage })),
  },
  hot: { posts: getHotPostsList, forums: async () => [] },
  followed: {
    posts: getAttentionPostsList,
    async forums() {
      const found = await getAttentionMainPageForum({}, QUIET)
      return listOf(found?.forumList).map((forum) => ({ ...forum, picture: forum.forumImage }))
    },
  },
} satisfies Record<string, Feed>
export type FeedName = keyof typeof FEEDS

/** The last one is a page of its own. */
export type TabName = FeedName | 'boards'
export const TABS: Array<{ value: TabName; label: string }> = [
  { value: 'newest', label: '最新' },
  { value: 'hot', label: '最热' },
  { value: 'followed', label: '关注' },
  { value: 'boards', label: '榜单' },
]
