import { computed, inject, nextTick, onMounted, provide, reactive, watch, type InjectionKey } from 'vue'
import type { ZarvicLearningDay, ZarvicLearningOverview } from '@/apis/records/programme'
import { scrollPageTo, usePage, type Page } from '@/navigation'
import { zarvicCourseStructure, type SubjectNode, type ZarvicFlowNode } from '../structure'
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
  const structure = computed(() => zarvicCourseStructure(getOverview()))
  const isToday = (day: ZarvicLearningDay) => isCurrentDay(getOverview(), day)
  const containsToday = (node: ZarvicFlowNode) => node.learningDays.some(isToday)
  const todayNode = computed(() => structure.value.flowNodes.find(containsToday))
  /**
   * Changes when another day becomes today, or when today moves to another place on the map. `undefined` if the map
   * doesn't contain today.
   */
  const todayLocation = computed(
    () => todayNode.value && `${todayNode.value.nodeKey}/${getOverview().currentLearningDayId}`,
  )

  // What the user has expanded or collapsed, by id. If other days interrupt a subject, it has several nodes on the map,
  // which are expanded together.
  const expandedSubjects = reactive(new Map<string, boolean>())
  const expandedDays = reactive(new Map<string, boolean>())
  const isSubjectExpanded = (node: SubjectNode) => expandedSubjects.get(String(node.id)) ?? containsToday(node)
  /** At first, today is expanded, and so are all days that stand on the map by themselves. */
  const isDayExpanded = (day: ZarvicLearningDay, isOutsideSubject: boolean) =>
    expandedDays.get(String(day.id)) ?? (isOutsideSubject || isToday(day))

  function toggleSubject(node: SubjectNode) {
    expandedSubjects.set(String(node.id), !isSubjectExpanded(node))
  }
  function toggleDay(day: ZarvicLearningDay, isOutsideSubject: boolean) {
    expandedDays.set(String(day.id), !isDayExpanded(day, isOutsideSubject))
  }

  /** Expands today's card and scrolls to it. */
  async function locateToday({ isSmooth = false } = {}) {
    if (!todayNode.value) return
    if (todayNode.value.kind === 'subject') expandedSubjects.set(String(todayNode.value.id), true)
    expandedDays.set(String(getOverview().currentLearningDayId), true)
    await nextTick()
    scrollToToday(page, isSmooth)
  }
  onMounted(() => locateToday())
  watch(todayLocation, () => locateToday())

  return { structure, todayLocation, isSubjectExpanded, isDayExpanded, toggleSubject, toggleDay, locateToday }
}

/** The space between the title bar and today's card. */
const MARGIN_ABOVE_TODAY_PX = 20

function scrollToToday(page: Page, isSmooth: boolean) {
  const { scroller } = page
  const card = scroller?.querySelector('[aria-current="date"]') // `MapDay` sets this on today's card.
  if (!scroller || !card) return
  const titleBarBottom = scroller.querySelector('.nav-bar')?.getBoundingClientRect().bottom ?? 0
  const cardTop = scroller.scrollTop + card.getBoundingClientRect().top
  scrollPageTo(page, Math.max(0, cardTop - titleBarBottom - MARGIN_ABOVE_TODAY_PX), isSmooth)
}
