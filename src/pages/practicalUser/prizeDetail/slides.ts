import type { CircleMedalBoard, StudyMedal } from '@/apis/records/awards'
import { MEDAL_TYPE } from '@/features/circle/honors/medals'
import type { Query } from '@/navigation'
import { toList } from '@/utils/lists'
import { clamp } from '@/utils/numbers'

interface Slide {
  title: string
  image?: string
  isEarned: boolean
  /** Says that the user has the medal, or what is still missing. */
  note: string
}

/**
 * Returns the slides for the medal that the route names, and the index of the first one to show. A study medal has a
 * slide for each of its levels. All souvenir medals of a year share their slides.
 */
export function getSlides(board: CircleMedalBoard, { type, index, medalLevel, chooseYear }: Query) {
  const medalIndex = Number(index) || 0
  if (Number(type) === MEDAL_TYPE.SOUVENIR) {
    const souvenirs = toList(board.medalSouvenirList)
    const slides = souvenirs.map((souvenir) => createSouvenirSlide(souvenir, chooseYear))
    return { slides, initialIndex: limitIndex(medalIndex, slides) }
  }
  const medal = toList(board.medalList)[medalIndex]
  const slides = medal ? createLevelSlides(medal) : []
  const level = Number(medalLevel) || 1
  return { slides, initialIndex: limitIndex(level - 1, slides) }
}

const limitIndex = (index: number, slides: Slide[]) => clamp(index, 0, slides.length - 1)

type SouvenirMedal = Pick<StudyMedal, 'title' | 'medalImg'>

const createSouvenirSlide = ({ title = '', medalImg }: SouvenirMedal, year = ''): Slide => ({
  title,
  image: medalImg,
  isEarned: true,
  note: year ? `${year}年纪念勋章` : '纪念勋章',
})

function createLevelSlides(medal: StudyMedal): Slide[] {
  const { title = '', medalImg: image, medalPlan: progress = 0, medalLevel = 0, medalNorm, medalReceive } = medal
  const earnedLevel = medalReceive ? medalLevel : 0

  function createSlide(level: number, requiredProgress?: number): Slide {
    const isEarned = level <= earnedLevel
    const progressText = requiredProgress ? ` · 进度 ${progress}/${requiredProgress}` : ''
    return { title: `${title} Lv.${level}`, image, isEarned, note: isEarned ? '已获得' : `未获得${progressText}` }
  }

  const requirements = toList(medal.medalNormList)
  // Without this list, the app only knows the medal's current level.
  if (!requirements.length) return [createSlide(earnedLevel || 1, medalNorm)]
  return requirements.map((requiredProgress, index) => createSlide(index + 1, requiredProgress))
}
