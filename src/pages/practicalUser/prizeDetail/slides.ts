import type { CircleMedalBoard, Medal, StudyMedal } from '@/apis/records/awards'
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
 * Creates the slides for the medal in the query of the page, and returns the index of the slide with which the page
 * starts. A study medal has a slide for each of its levels. A souvenir medal has only one, but is shown together with
 * the others in `board`, which are all from the same year.
 */
export function createMedalSlides(board: CircleMedalBoard, query: Query): { slides: Slide[]; initialIndex: number } {
  const { type, index, medalLevel, chooseYear: year } = query
  const medalIndex = Number(index) || 0
  if (Number(type) === MEDAL_TYPE.SOUVENIR) {
    const souvenirs = toList(board.medalSouvenirList)
    const slides = souvenirs.map((souvenir) => createSouvenirSlide(souvenir, year))
    return { slides, initialIndex: clampIndex(medalIndex, slides) }
  }
  const medal = toList(board.medalList)[medalIndex]
  const slides = medal ? createLevelSlides(medal) : []
  const level = Number(medalLevel) || 1
  return { slides, initialIndex: clampIndex(level - 1, slides) }
}

/** Limits the index to the existing slides, because links may contain one beyond the end of the list. */
const clampIndex = (index: number, slides: Slide[]) => clamp(index, 0, slides.length - 1)

const createSouvenirSlide = ({ title = '', medalImg }: Medal, year = ''): Slide => ({
  title,
  image: medalImg,
  isEarned: true,
  note: year ? `${year}年纪念勋章` : '纪念勋章',
})

function createLevelSlides(medal: StudyMedal): Slide[] {
  const progressByLevel = toList(medal.medalNormList) // What each level requires, such as 7 days.
  // Without this list, the app only knows the medal's current level.
  if (!progressByLevel.length) return [createLevelSlide(medal, getEarnedLevel(medal) || 1, medal.medalNorm)]
  return progressByLevel.map((requiredProgress, index) => createLevelSlide(medal, index + 1, requiredProgress))
}

/** Returns the highest level that the user has earned, or 0 if there is none. */
const getEarnedLevel = ({ medalReceive, medalLevel = 0 }: StudyMedal) => (medalReceive ? medalLevel : 0)

function createLevelSlide(medal: StudyMedal, level: number, requiredProgress?: number): Slide {
  const { title = '', medalImg, medalPlan: progress = 0 } = medal
  const isEarned = level <= getEarnedLevel(medal)
  const progressText = requiredProgress ? ` · 进度 ${progress}/${requiredProgress}` : ''
  return {
    title: `${title} Lv.${level}`,
    image: medalImg,
    isEarned,
    note: isEarned ? '已获得' : `未获得${progressText}`,
  }
}
