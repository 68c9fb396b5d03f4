import type { CircleMedalBoard, StudyMedal } from '@/apis/records/circle'
import { MEDAL } from '@/features/circle/honours/medals'
import type { Query } from '@/navigation'
import { listOf } from '@/utils/lists'
import { clamp } from '@/utils/numbers'

interface Slide {
  title: string
  image?: string
  earned: boolean
  note: string
}

function levelsOf(medal: StudyMedal): Slide[] {
  const { title = '', medalImg: image, medalPlan = 0, medalLevel = 0, medalNorm, medalReceive } = medal
  const reached = medalReceive ? medalLevel : 0
  const slide = (level: number, norm?: number) => ({
    title: `${title} Lv.${level}`,
    image,
    earned: level <= reached,
    note: level <= reached ? '已获得' : norm ? `未获得 · 进度 ${medalPlan}/${norm}` : '未获得',
  })
  const norms = listOf(medal.medalNormList)
  return norms.length ? norms.map((norm, i) => slide(i + 1, norm)) : [slide(reached || 1, medalNorm)]
}

const startingAt = (first: number, slides: Slide[]) => ({
  slides,
  first: clamp(first, 0, slides.length - 1),
})

/** One study medal's levels or the year's souvenirs, with the one that was tapped. */
export function slidesOf(board: CircleMedalBoard, { type, index, medalLevel, chooseYear }: Query) {
  const place = Number(index) || 0
  if (Number(type) === MEDAL.SOUVENIR) {
    const note = `${chooseYear ? `${chooseYear}年` : ''}纪念勋章`
    return startingAt(
      place,
      listOf(board.medalSouvenirList).map(({ title = '', medalImg: image }) => ({ title, image, earned: true, note })),
    )
  }
  const medal = listOf(board.medalList)[place]
  return startingAt((Number(medalLevel) || 1) - 1, medal ? levelsOf(medal) : [])
}
