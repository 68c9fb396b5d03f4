import type { About } from '../database/circle/post'
import { findTeamLesson, findTeamVideo } from '../database/team/content'
import { campLessonOf } from '../database/lessons/camps'
import { pieceOf, type Kind, type Piece } from '../database/lessons/content'

/** What members can write under, by the word that the app sends, with the circle's number for it. */
interface Subject {
  resourceType: number
  find(id: number | string): (Piece & { trainingId?: number }) | undefined
}
const ofKind = (kind: Kind, resourceType: number): Subject => ({ resourceType, find: (id) => pieceOf(kind, id) })

export const SUBJECTS = {
  course: ofKind('course', 1),
  article: ofKind('article', 2),
  excellentArticle: ofKind('article', 2),
  audio: ofKind('audio', 3),
  video: ofKind('video', 4),
  publicLecture: ofKind('publicLecture', 5),
  zarvic: { resourceType: 8, find: campLessonOf },
  team: { resourceType: 16, find: findTeamLesson },
  teamVideo: { resourceType: 17, find: findTeamVideo },
} satisfies Record<string, Subject>

/** A lesson as the posts about it carry it. */
export function aboutLesson({ resourceType, find }: Subject, id: number | string): About | undefined {
  const piece = find(id)
  if (!piece) return undefined
  const { title: name, cover: picture, reads: learners, trainingId } = piece
  return { type: resourceType, id: piece.id, name, picture, learners, trainingId }
}
