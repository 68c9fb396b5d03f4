import type { PracticeLesson } from '@/apis/records/practice'
import { runOf, runs, studentIn } from '../world/practice/runs'
import { family, refuse, type Call, type Said } from '../core/family'
import { html, offered, pieceOf, pieces, type Piece } from '../world/lessons/content'
import { shelve } from '../world/player/audio'
import { listening } from '../world/lessons/listening'

/** The lessons of a class are the catalogue's; its students have them whole, without buying them. */

function pieceFor({ world, me, fields }: Call, id: string): Piece {
  const run = runOf(world, fields.activityId)
  if (!run || !studentIn(world, run.id, me().userId)) refuse(1, '您还不是本期学员')
  return pieces.find((piece) => piece.id === Number(id)) ?? refuse(1, '课程不存在')
}

const lessonOf = ({ title, text, cover, expert, path, seconds }: Piece, origin: string): Said<PracticeLesson> => ({
  title,
  content: html(text, origin),
  detailImgUrl: cover,
  detailImg: undefined,
  publisherName: expert.name,
  publisherLogo: expert.avatar,
  teacherName: undefined,
  teacherAvatar: undefined,
  audioUrl: path && origin + path,
  audioDuration: seconds,
})

// The player's kinds for a day's course and for one that may be left out. It doesn't always know the run.
for (const kind of [12, 17]) {
  shelve(kind, ({ world, userId, fields }) =>
    runs(world).students.some((one) => one.userId === userId)
      ? offered('course', pieceOf('course', fields.id)?.columnId).filter(({ path }) => path)
      : [],
  )
}

export default family({
  practiceCourseDetail: (call) => lessonOf(pieceFor(call, call.fields.courseId), call.origin),

  publicityDetail: (call) => {
    const { origin } = call
    const piece = pieceFor(call, call.fields.id)
    const { video, cover, text, created } = piece
    return {
      ...lessonOf(piece, origin),
      createTime: created,
      origUrl: video && origin + video.path,
      imgPath: video && cover,
      duration: video?.seconds,
      videoIntroduction: video && html(text, origin),
    }
  },

  addVideoPlayCount: ({ world, fields }) => {
    const { plays } = listening(world)
    const key = `video ${fields.videoId}`
    plays.set(key, (plays.get(key) ?? 0) + 1)
  },
})
