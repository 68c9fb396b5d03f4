import { required } from '@/apis/http'
import type { ShortVideoPage } from '@/apis/records/videos'
import { getVideoRecommendList, videoCollectionList } from '@/apis/study'
import { usePaged, type PagedOptions } from '@/habits'
import { push, type Query } from '@/navigation'
import { storage } from '@/platform/storage'
import { userId } from '@/store/session'
import { videosOf, type Video, type VideoList } from './video'

const FEED_PAGE = 5
const FAVOURITES_PAGE = 30
const HANDED_LIST = 'collectVideoList'

/** Which videos are meant: those of a category, a class run's highlights. */
export interface Selection {
  code?: number
  videoType?: number
}
type Filter = Selection & { activityId?: string; videoId?: number }

type Read = (answer: ShortVideoPage | null, page: number) => Video[]

function useVideoList<F extends Filter>(options: (read: Read) => Omit<PagedOptions<Video, F>, 'key'>): VideoList {
  let auth = false
  const read: Read = (answer, page) => {
    auth = Boolean(required(answer).auth)
    return videosOf(required(answer), page)
  }
  const given = options(read)
  const list = usePaged({ key: (video: Video) => video.key, ...given })

  async function renew({ id: videoId, key }: Video) {
    const { activityId, videoType } = given.filter?.() ?? {}
    const asked = { activityId, videoType, videoId, currentPage: 1, pageSize: FEED_PAGE }
    const answer = await getVideoRecommendList(asked).catch(() => null)
    const found = answer && videosOf(answer, 1).find(({ id }) => id === videoId)
    if (found) list.update(key, { m3u8Url: found.m3u8Url, origUrl: found.origUrl })
  }
  return { ...list, mayCheck: () => auth, renew }
}

/** The feed has no end but an empty page. Only its very first request says that it comes from the search. */
export function useRecommended(filter: () => Filter, isSearch = false): VideoList {
  return useVideoList<ReturnType<typeof filter>>((read) => ({
    filter,
    size: FEED_PAGE,
    async load({ page, size, filter }) {
      const answer = getVideoRecommendList({ ...filter, currentPage: page, pageSize: size, isSearch })
      isSearch = false
      return { rows: read(await answer, page), hasMore: true }
    },
  }))
}

const askFavourites = (selection: Selection, page: number) =>
  videoCollectionList({ ...selection, currentPage: page, pageSize: FAVOURITES_PAGE })

/** The grid's list; it waits for its first `reload`. */
export const useFavourites = (filter: () => Selection) =>
  useVideoList<Selection>((read) => ({
    filter,
    now: false,
    size: FAVOURITES_PAGE,
    load: async ({ page, filter }) => read(await askFavourites(filter, page), page),
  }))

/** The pager takes over what the grid has loaded, and goes on with the same selection. */
export async function openFavourite({ id }: Video, loaded: Video[], selection: Selection) {
  storage.set(HANDED_LIST, loaded)
  await push('pages/home/collectDetail/CollectDetail', { collectId: id, ...selection })
}

function takeHandedList(): Video[] {
  const kept = storage.get(HANDED_LIST)
  storage.remove(HANDED_LIST)
  const isSound = Array.isArray(kept) && kept.every((item) => typeof item?.id === 'number')
  return isSound ? videosOf({ videoRecommendPojoList: kept }, 0) : []
}

export const selectionIn = ({ code, videoType }: Query): Selection => ({
  code: Number(code) || undefined,
  videoType: Number(videoType) || undefined,
})

/** The favourites pager's list: the grid's videos count as its first page. */
export function useHandedFavourites(selection: Selection): VideoList {
  const handed = takeHandedList()
  const viewer = userId()
  const mine = () => handed.length > 0 && userId() === viewer
  const skipped = () => (mine() ? Math.ceil(handed.length / FAVOURITES_PAGE) - 1 : 0)
  const list = useVideoList((read) => ({
    filter: () => selection,
    now: false,
    size: FAVOURITES_PAGE,
    inTurn: true,
    async load({ page, last }) {
      const rows = !last && mine() ? handed : read(await askFavourites(selection, page + skipped()), page)
      return { rows, hasMore: true }
    },
  }))
  // The next page comes at once: only an answer tells the viewer's rights.
  void list.reload().then(() => (handed.length ? list.more() : undefined))
  return list
}
