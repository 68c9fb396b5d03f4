import { computed, inject, nextTick, onMounted, provide, reactive, watch, type InjectionKey } from 'vue'
import type { ZarvicLearningDay, ZarvicLearningOverview } from '@/apis/records/programme'
import { scrollPageTo, usePage } from '@/navigation'
import { zarvicCourseStructure, type SubjectNode, type ZarvicFlowNode } from '../structure'
import { isCurrentDay } from './days'

const CLOCK: InjectionKey<() => number> = Symbol('clock')
/** The clock doesn't come down as a prop: a tick then redraws only the days that show a meeting. */
export const useMapClock = () => inject(CLOCK)!

/** Px between the title bar and today's card. */
const AIR = 20

/** What is open on the course map, and the way to today. */
export function useCourseMap(overview: () => ZarvicLearningOverview, now: () => number) {
  const page = usePage()
  provide(CLOCK, now)
  const structure = computed(() => zarvicCourseStructure(overview()))
  const isToday = (day: ZarvicLearningDay) => isCurrentDay(overview(), day)
  const holdsToday = (node: ZarvicFlowNode) => node.learningDays.some(isToday)
  const todayNode = computed(() => structure.value.flowNodes.find(holdsToday))
  const todayLocation = computed(
    () => todayNode.value && `${todayNode.value.nodeKey}/${overview().currentLearningDayId}`,
  )

  /** The student's own choices, by id. A subject's holds for its continuations too. */
  const subjects = reactive(new Map<string, boolean>())
  const days = reactive(new Map<string, boolean>())
  const isSubjectExpanded = (node: SubjectNode) => subjects.get(String(node.id)) ?? holdsToday(node)
  const isDayExpanded = (day: ZarvicLearningDay, alone: boolean) => days.get(String(day.id)) ?? (alone || isToday(day))

  async function locateToday(smooth: boolean) {
    const node = todayNode.value
    if (!node) return
    if (node.kind === 'subject') subjects.set(String(node.id), true)
    days.set(String(overview().currentLearningDayId), true)
    await nextTick()
    const box = page.scroller
    const card = box?.querySelector('[aria-current="date"]')
    if (!box || !card) return
    const barEnd = box.querySelector('.nav-bar')?.getBoundingClientRect().bottom ?? 0
    scrollPageTo(page, Math.max(0, box.scrollTop + card.getBoundingClientRect().top - barEnd - AIR), smooth)
  }
  onMounted(() => locateToday(false))
  watch(todayLocation, () => locateToday(false))

  return {
    structure,
    todayLocation,
    isSubjectExpanded,
    isDayExpanded,
    toggleSubject: (node: SubjectNode) => subjects.set(String(node.id), !isSubjectExpanded(node)),
    toggleDay: (day: ZarvicLearningDay, alone: boolean) => days.set(String(day.id), !isDayExpanded(day, alone)),
    locateToday,
  }
}
