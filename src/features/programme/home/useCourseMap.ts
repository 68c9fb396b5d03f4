import { computed, inject, nextTick, provide, reactive, watch, type InjectionKey } from 'vue'
import type { ZarvicLearningDay, ZarvicLearningOverview } from '@/apis/records/programme'
import { scrollPageTo, usePage, type Page } from '@/navigation'
import { buildCourseMap, type SubjectNode } from '../structure'
import { isCurrentDay } from './days'

const CURRENT_TIME: InjectionKey<() => number> = Symbol('currentTime')

/**
 * Returns a function that reads the current time, for the days on the course map. If the time were a prop, all days
 * would render again every second. With this function, only the days that call it do.
 */
export const injectCurrentTime = () => inject(CURRENT_TIME)!

/** The course map: its structure, which subjects and days are expanded, and scrolling to today. */
export function useCourseMap(getOverview: () => ZarvicLearningOverview, getNow: () => number) {
  const page = usePage()
  provide(CURRENT_TIME, getNow)
  const structure = computed(() => buildCourseMap(getOverview()))
  const todayNode = computed(() =>
    structure.value.flowNodes.find((node) => node.learningDays.some((day) => isCurrentDay(getOverview(), day))),
  )
  /** Changes when another day becomes today, or when today moves to another place on the map. */
  const todayKey = computed(() => todayNode.value && `${todayNode.value.nodeKey}/${getOverview().currentLearningDayId}`)

  // By id. If other days interrupt a subject, it has several nodes on the map, which are expanded together.
  const expandedSubjects = reactive(new Map<string, boolean>())
  const expandedDays = reactive(new Map<string, boolean>())
  const isSubjectExpanded = (node: SubjectNode) => expandedSubjects.get(String(node.id)) ?? false
  /**
   * Whether a day is expanded. At first, this is so for the days that stand on the map by themselves. `showToday` also
   * expands today.
   */
  const isDayExpanded = (day: ZarvicLearningDay, isOutsideSubject: boolean) =>
    expandedDays.get(String(day.id)) ?? isOutsideSubject

  function toggleSubject(node: SubjectNode) {
    expandedSubjects.set(String(node.id), !isSubjectExpanded(node))
  }
  function setDayExpanded(day: ZarvicLearningDay, isExpanded: boolean) {
    expandedDays.set(String(day.id), isExpanded)
  }

  /** Expands today's card and scrolls to it. */
  async function showToday({ isSmooth = false } = {}) {
    if (!todayNode.value) return
    if (todayNode.value.kind === 'subject') expandedSubjects.set(String(todayNode.value.id), true)
    expandedDays.set(String(getOverview().currentLearningDayId), true)
    await nextTick() // By then, the card is rendered.
    scrollToTodayCard(page, isSmooth)
  }
  watch(todayKey, () => showToday(), { immediate: true })

  const hasToday = computed(() => todayNode.value !== undefined)
  return { structure, hasToday, isSubjectExpanded, isDayExpanded, toggleSubject, setDayExpanded, showToday }
}

/** The space between the title bar and today's card. */
const MARGIN_ABOVE_TODAY_PX = 20

function scrollToTodayCard(page: Page, isSmooth: boolean) {
  const { scroller } = page
  const card = scroller?.querySelector('[aria-current="date"]') // `MapDay` sets this on today's card.
  if (!scroller || !card) return
  // The title bar covers the top of the scroller.
  const titleBarBottom = scroller.querySelector('.nav-bar')?.getBoundingClientRect().bottom ?? 0
  const cardTop = scroller.scrollTop + card.getBoundingClientRect().top
  scrollPageTo(page, Math.max(0, cardTop - titleBarBottom - MARGIN_ABOVE_TODAY_PX), isSmooth)
}
