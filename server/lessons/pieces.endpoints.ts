import { LECTURE_GONE } from '../../src/apis/records/lessons'
import { isFavourite } from '../world/account/favourites'
import { family, lookUp, refuse, type Call } from '../core/family'
import { clock } from '../core/time'
import { html, neighbours, pieceOf, ranking, type Kind, type Piece } from '../world/lessons/content'
import { readerFields, readingFor, soundOf } from '../world/lessons/fields'

/** Articles, audio lessons, lectures and long videos, which are free for all; and the month's rankings. */

const SUMMARY = 50
/** The text's first words, without the editors' notation. */
const summaryOf = ({ text }: Piece) =>
  html(text, '')
    .replace(/<[^>]*>/g, '')
    .slice(0, SUMMARY)

function common(call: Call, piece: Piece) {
  const { pre = '', next = '' } = neighbours(piece)
  return {
    ...readerFields(call),
    shelves: piece.onShelf,
    publisherName: piece.expert.name,
    publisherLogo: piece.expert.avatar,
    publishTime: piece.created,
    favorites: isFavourite(call, piece),
    pre,
    next,
    shareTitle: piece.title,
    shareContent: summaryOf(piece),
    shareLogo: piece.cover,
  }
}

function audio(call: Call) {
  const piece = pieceOf('audio', call.fields.audioId) ?? refuse(1, '音频不存在')
  return {
    ...common(call, piece),
    ...soundOf(call, piece),
    audioTitle: piece.title,
    audioLogo: piece.cover,
    audioIntroduction: html(piece.text, call.origin),
    recommendReadPojoList: readingFor(piece),
  }
}

const RANKED: Record<string, Kind> = { 1: 'course', 2: 'video', 3: 'audio' }
const PLACES = 50
/** The editors feature the videos that most have seen. */
const FEATURED = 3

export default family({
  getArticleDetail: (call) => {
    const piece = pieceOf('article', call.fields.articleId) ?? refuse(1, '文章不存在')
    return {
      ...common(call, piece),
      ...soundOf(call, piece),
      articleTitle: piece.title,
      articleLogo: piece.cover,
      articleContent: html(piece.text, call.origin),
      recommendReadPojoList: readingFor(piece),
    }
  },
  getAudioDetail: audio,
  getSpecialAudioDetail: audio,

  getPublicLectureDetail: (call) => {
    const piece = pieceOf('publicLecture', call.fields.publicLectureId) ?? refuse(LECTURE_GONE, '讲座不存在')
    const { shelves, favorites, pre, next } = common(call, piece)
    return {
      ...readerFields(call),
      shelves,
      favorites,
      pre,
      next,
      title: piece.title,
      showImg: piece.cover,
      lectureName: piece.expert.name,
      lectureCompany: piece.host,
      publisherName: 'Velmora课堂',
      publisherLogo: '/static/icon/logo.png',
      createTime: piece.created,
      content: html(piece.text, call.origin),
      playAddress: piece.path && call.origin + piece.path,
      duration: clock(piece.seconds),
      shareDiscript: summaryOf(piece),
      shareImgUrl: piece.cover,
    }
  },

  getVideoDetail: (call) => {
    const { world, origin, fields } = call
    const piece = pieceOf('video', fields.videoId) ?? refuse(1, '视频不存在')
    const { video, expert } = piece
    return {
      ...common(call, piece),
      videoTitle: piece.title,
      videoLogo: piece.cover,
      recommended: ranking(world, 'video', FEATURED).some(({ id }) => id === piece.id),
      resourceAddress: video && origin + video.path,
      resourceDuration: video?.seconds,
      teacherIntroduction: html(`**${expert.name}**，${expert.job}${expert.about}`, origin),
      videoIntroduction: html(piece.text, origin),
      recommendReadPojoList: undefined,
    }
  },

  getMainRankList: ({ world, fields }) => {
    const kind = lookUp(RANKED, fields.rankType)
    const rows = kind ? ranking(world, kind, PLACES) : []
    return {
      mainRankVOList: rows.map((row) => ({
        ...row,
        readCounts: row.readCounts < 10_000 ? row.readCounts : `${(row.readCounts / 10_000).toFixed(1)}万`,
      })),
      resourceIdList: rows.map(({ id }) => id),
    }
  },
})
