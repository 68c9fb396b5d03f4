import { getFollowedForums, getFollowedPosts, getHotPostsList, getAllForums, getNewestPostsList } from '@/apis/circle'
import type { CircleForum } from '@/apis/records/circle'
import { toList } from '@/utils/lists'

export interface ForumWithPicture extends CircleForum {
  /** Each endpoint sends the picture in a different field. `loadForums` copies it to this one. */
  picture?: string
}

/** A list of posts, with the forums that are shown above it. */
interface Feed {
  loadPosts: typeof getNewestPostsList
  loadForums(): Promise<ForumWithPicture[]>
}

/** The forums are less important than the posts. So the user sees no message if only the forums can't be loaded. */
const WITHOUT_TOAST = { ignoreToast: true }

export const FEEDS = {
  newest: {
    loadPosts: getNewestPostsList,
    async loadForums() {
      const forums = await getAllForums({}, WITHOUT_TOAST)
      return toList(forums).map((forum) => ({ ...forum, picture: forum.masterImage }))
    },
  },
  hot: {
    loadPosts: getHotPostsList,
    loadForums: async () => [], // This tab shows no forums.
  },
  followed: {
    loadPosts: getFollowedPosts,
    async loadForums() {
      const response = await getFollowedForums({}, WITHOUT_TOAST)
      return toList(response?.forumList).map((forum) => ({ ...forum, picture: forum.forumImage }))
    },
  },
} satisfies Record<string, Feed>
export type FeedName = keyof typeof FEEDS

/** `rankings` isn't a feed: that tab opens another page. */
export type TabName = FeedName | 'rankings'
export const TABS: Array<{ value: TabName; label: string }> = [
  { value: 'newest', label: '最新' },
  { value: 'hot', label: '最热' },
  { value: 'followed', label: '关注' },
  { value: 'rankings', label: '榜单' },
]
