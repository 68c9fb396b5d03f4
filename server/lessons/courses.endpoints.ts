import { favourites, favouritesOf, isFavourite, lessonKept } from '../world/account/favourites'
import { streamOf } from '../world/media/streams'
import { columnOf, html, neighbours, pasted, pieceOf, readsOf } from '../world/lessons/content'
import { mayGive } from '../world/catalogue/gifts'
import { yuan } from '../world/payment/orders'
import { buyStatus, soundFor } from '../world/membership/ownership'
import { family, refuse, type Call } from '../core/family'
import { readerFields, readingFor, soundOf } from '../world/lessons/fields'

const LIKED = ['course', 'article', 'audio', 'video', 'publicLecture', 'excellentArticle', 'excellentVideo']
function favourite(call: Call): string {
  const { id, type } = call.fields
  call.me()
  return Number(id) && LIKED.includes(type) ? `${type} ${id}` : refuse(1, '内容不存在')
}
const keep = (call: Call, all: string[]) => {
  favourites(call.world).set(call.me().userId, all)
}

const WITH_PASTED = 2001

function course(call: Call) {
  const { world, member, origin, fields } = call
  const piece = pieceOf('course', fields.courseId) ?? refuse(1, '课程不存在')
  // A package's course belongs to no column.
  const column = columnOf(piece.columnId) ?? { id: 0, name: piece.columnName, writerId: 1, price: 0, line: piece.title }
  const { id, title, text, cover, video, expert, created, free, price, onShelf } = piece
  const status = buyStatus(world, member, piece)
  const { pre = '', next = '' } = neighbours(piece)
  const ofPlatform = column.writerId === 1
  return {
    ...soundOf(call, soundFor(world, member, piece)),
    courseId: id,
    columnId: column.id,
    columnName: column.name,
    shelves: onShelf,
    courseTitle: title,
    courseContent: html(text, origin) + (id === WITH_PASTED ? pasted(origin) : ''),
    courseLogo: cover,
    readCounts: readsOf(world, piece),
    videoAddress: video && origin + video.path,
    videoM3u8Url: streamOf(video?.path, origin),
    videoLogo: video && cover,
    videoDuration: video?.seconds ?? 0,
    publisherLogo: expert.avatar,
    publisherName: ofPlatform ? 'Velmora课堂' : expert.name,
    expertName: expert.name,
    publishTime: created,
    writerId: column.writerId,
    courseBeFree: free,
    userBuyStatus: status,
    coursePrice: yuan(price),
    columnPrice: yuan(column.price),
    courseGiving: mayGive(world, member, piece),
    favorites: isFavourite(call, piece),
    ...readerFields(call),
    recommendReadPojoList: readingFor(piece),
    pre,
    next,
    shareTitle: title,
    shareContent: column.line,
    shareLogo: cover,
  }
}

export default family({
  getCourseDetail: course,
  addFavorites: (call) => {
    const what = favourite(call)
    keep(call, [what, ...favouritesOf(call).filter((one) => one !== what)])
    return true
  },
  removeFavorites: (call) => {
    const what = favourite(call)
    keep(
      call,
      favouritesOf(call).filter((one) => lessonKept(one) !== lessonKept(what)),
    )
    return true
  },
})
