import type { FavoritesListReply } from '@/apis/records/account'
import { family, lookUp, pageOf, refuse, type Call, type Said } from '../core/family'
import type { World } from '../core/world'
import { pieceOf, readsOf, type Kind, type Piece } from '../world/lessons/content'
import { buyStatus, soundFor } from '../world/membership/ownership'
import { shelve, sold } from '../world/player/audio'
import { favourites } from '../world/account/favourites'

/** The newest first. */
function keptBy(world: World, userId: number | undefined, type: string, kind: Kind): Piece[] {
  return (favourites(world).get(userId ?? 0) ?? []).flatMap((what) => {
    const [keptAs, id] = what.split(' ')
    return (keptAs === type && pieceOf(kind, id)) || []
  })
}

const PLAY_TYPES: Record<number, Kind> = { 5: 'course', 6: 'article', 7: 'audio', 8: 'publicLecture' }
for (const [type, kind] of Object.entries(PLAY_TYPES)) {
  shelve(Number(type), (asked) => {
    const kept = keptBy(asked.world, asked.userId, kind, kind).reverse()
    // What is taken off the list while its page is open can still be heard there.
    const wanted = pieceOf(kind, asked.fields.id)
    return sold(wanted && !kept.includes(wanted) ? [...kept, wanted] : kept, asked)
  })
}

function rowOf({ world, member, origin }: Call, piece: Piece) {
  const { path } = soundFor(world, member, piece)
  const isBuy = piece.free || buyStatus(world, member, piece) !== 'MEMBER' ? 1 : 0
  return { ...piece, sound: path && origin + path, reads: readsOf(world, piece), isBuy }
}
type Page = (rows: Array<ReturnType<typeof rowOf>>, total: number) => Partial<Said<FavoritesListReply>>

const articles: Page = (rows, total) => ({
  articlePageInfo: {
    total,
    articleList: rows.map(({ id, title, cover, created, reads }) => ({
      articleId: id,
      articleTitle: title,
      articleLogo: cover,
      articleCreateTime: created,
      articleReadCounts: reads,
    })),
  },
})
const audios: Page = (rows, total) => ({
  audioPageInfo: {
    total,
    audioList: rows.map(({ id, title, created, sound, reads }) => ({
      audioId: id,
      audioTitle: title,
      audioCreateTime: created,
      audioPlayAddress: sound,
      audioReadCounts: reads,
    })),
  },
})
const courses: Page = (rows, total) => ({
  coursePageInfo: {
    total,
    courseList: rows.map(({ id, title, created, sound, reads, video, isBuy }) => ({
      courseId: id,
      courseTitle: title,
      courseCreateTime: created,
      playAddr: sound,
      courseReadCounts: reads,
      hasVideo: Boolean(video),
      isBuy,
    })),
  },
})
const lectures: Page = (rows, total) => ({
  lecturePageInfo: {
    total,
    lectureList: rows.map(({ id, title, created, sound, reads }) => ({
      id,
      title,
      createTime: created,
      playAddress: sound,
      readCounts: reads,
    })),
  },
})

const NO_PAGE = {
  articlePageInfo: undefined,
  audioPageInfo: undefined,
  coursePageInfo: undefined,
  lecturePageInfo: undefined,
}

const LISTS: Record<string, [Kind, Page]> = {
  audio: ['audio', audios],
  course: ['course', courses],
  article: ['article', articles],
  publicLecture: ['publicLecture', lectures],
  excellentArticle: ['article', articles],
}

export default family({
  favoritesList: (call) => {
    const { type, pageNumber, pageSize } = call.fields
    const [kind, page] = lookUp(LISTS, type) ?? refuse(1, '收藏类型有误')
    const all = keptBy(call.world, call.me().userId, type, kind)
    const rows = pageOf(all, pageNumber, pageSize).map((piece) => rowOf(call, piece))
    return { ...NO_PAGE, ...page(rows, all.length) }
  },
})
