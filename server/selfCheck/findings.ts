/*
 * Turns the ids stored in a check into the content of its result page: selected items, changes
 * since an earlier check, scored directions, lessons and suggested exams. Everything starts from
 * `getAnswers`, which resolves the ids against the check's form. Symptoms are then grouped by
 * direction, and their number decides the score, how many lessons are offered and how urgent an
 * exam is. Nothing here is stored, so a change to a form or to the tables below also changes the
 * results of old checks.
 */
import type { CheckCategoryCount, CheckReason, ExamPlan, ExamSuggestion } from '@/apis/records/selfCheck'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { getCatalogueLessons, getStudyCount } from '../database/lessons/lessons'
import type { Check } from '../database/selfCheck/checks'
import { getForm } from '../database/selfCheck/forms'
import { DIRECTIONS, getItems, type Direction, type Item, type Symptom } from '../database/selfCheck/items'

/** What the result of a check says, derived from the user's answers. */

// Answers

interface Answers {
  symptoms: Symptom[]
  good: Item[]
  bad: Item[]
  diseases: Item[]
}

/** The items that the user has selected. Without a check, there are none. */
export function getAnswers(check?: Check): Answers {
  const form = getForm(check?.formId)
  const select = <T extends Item>(items: T[], ids: number[] = []) => items.filter(({ id }) => ids.includes(id))
  // Items come out in the order of the form, not of the answers, and ids that the form doesn't
  // contain are dropped. `habitIds` mixes good and bad habits; the group in which an id is found
  // tells them apart.
  return {
    symptoms: select(getItems(form.symptoms), check?.itemIds),
    good: select(getItems(form.good), check?.habitIds),
    bad: select(getItems(form.bad), check?.habitIds),
    diseases: select(getItems(form.diseases), check?.diseaseIds),
  }
}

export const getNames = (items: Item[]) => items.map(({ name }) => name)

/** The body mass index, rounded to one decimal. */
export const calculateBmi = ({ weight, height }: Check) => Math.round((weight / (height / 100) ** 2) * 10) / 10

// Comparison with an earlier check

export const compareItems = <T extends Item>(items: T[], earlierItems: T[]) => ({
  added: items.filter((item) => !earlierItems.includes(item)),
  remaining: items.filter((item) => earlierItems.includes(item)),
  gone: earlierItems.filter((item) => !items.includes(item)),
})

export function countSymptomChanges(check: Check, earlierCheck?: Check) {
  const { symptoms } = getAnswers(check)
  const { symptoms: earlierSymptoms } = getAnswers(earlierCheck)
  // Items are compared by object identity, so both checks must resolve to the same item objects; a
  // copy would count as added and gone at once. With A, B, C now and B, D before, two are added,
  // one remains and one is gone.
  const { added, remaining, gone } = compareItems(symptoms, earlierSymptoms)
  return {
    th: symptoms.length,
    bf: earlierSymptoms.length,
    add: added.length,
    still: remaining.length,
    del: gone.length,
  }
}

type AnyItem = Item | Symptom

export function toCategoryCount(items: AnyItem[], earlierItems: AnyItem[]): Complete<CheckCategoryCount> {
  const { added, remaining, gone } = compareItems(items, earlierItems)
  // Only symptoms have `notes`. Each note is split at the full-width comma, so a note with one
  // such comma becomes two parts; other items get an empty list.
  const toRow = (item: AnyItem) => ({
    id: item.id,
    itemName: item.name,
    describes: 'notes' in item ? item.notes.map((note) => note.split('，')) : [],
  })
  return {
    thisCount: items.length,
    beforeCount: earlierItems.length,
    addCount: added.length,
    willCount: remaining.length,
    finishCount: gone.length,
    addList: added.map(toRow),
    willList: remaining.map(toRow),
    finishList: gone.map(toRow),
  }
}

// Directions: what the person should improve

const getSymptomsOf = (check: Check, direction: Direction) =>
  getAnswers(check).symptoms.filter((symptom) => symptom.direction === direction)

/** `value` is how many of the direction's symptoms the person has, in percent. */
export function getDirections(check: Check) {
  const allSymptoms = getItems(getForm(check.formId).symptoms)
  return DIRECTIONS.map((name, index) => {
    const symptomCount = getSymptomsOf(check, name).length
    const maxCount = allSymptoms.filter(({ direction }) => direction === name).length
    // The `&&` returns 0 for a direction without selected symptoms, which also avoids 0 / 0 if the
    // form has none for it. Two of six symptoms give 33.
    const value = symptomCount && Math.round((symptomCount / maxCount) * 100)
    return { name, parentId: index + 1, symptomCount, value }
  })
}

/** The category of lessons that help with a direction. */
const LESSON_CATEGORIES: Record<Direction, number> = { 毒素: 2, 营养: 2, 循环: 5, 体质: 5, 内分泌: 1, 免疫: 6 }
/** A further direction, which only has lessons. */
const HABITS_DIRECTION = { name: '生活习惯', parentId: 7, category: 4 }
const MAX_HABIT_LESSONS = 3

/** The directions with lessons for each, one for every symptom. */
export function getReasons(db: Database, check: Check): Complete<CheckReason>[] {
  const reasons = getDirections(check).map(({ name, parentId, value, symptomCount }, index) => {
    const category = LESSON_CATEGORIES[name]
    // Looks only at the direction just before, so directions that share a category must be
    // neighbours in `DIRECTIONS` to get different lessons. For the first one, index -1 yields
    // undefined, which equals no category.
    const isSameAsBefore = LESSON_CATEGORIES[DIRECTIONS[index - 1]] === category
    const courseList = getLessons(db, category, symptomCount, isSameAsBefore)
    return { name, parentId, value, courseList }
  })
  const { name, parentId, category } = HABITS_DIRECTION
  const hasBadHabits = getAnswers(check).bad.length > 0
  // Habits have no score, so the number of lessons is fixed: up to three with at least one bad
  // habit, otherwise none.
  const courseList = getLessons(db, category, hasBadHabits ? MAX_HABIT_LESSONS : 0)
  return [...reasons, { name, parentId, value: 0, courseList }]
}

const COURSE_TYPE = { audio: 1, course: 2 } as const

/**
 * One audio lesson, followed by courses. With `skipsFirst`, they differ from those that another direction of the category
 * has.
 */
function getLessons(db: Database, category: number, count: number, skipsFirst = false) {
  const getRows = (kind: keyof typeof COURSE_TYPE) =>
    getCatalogueLessons(kind)
      .filter((lesson) => lesson.categoryId === category)
      .map((lesson) => ({
        courseId: lesson.id,
        courseType: COURSE_TYPE[kind],
        courseName: lesson.title,
        image: lesson.cover,
        number: getStudyCount(db, lesson),
      }))
  const audioIndex = skipsFirst ? 1 : 0
  // With a count of 4, the direction before takes audio 0 and courses 0 to 2, so this one starts
  // at audio 1 and course 3.
  const firstCourseIndex = skipsFirst ? 3 : 0
  const audioLessons = getRows('audio').slice(audioIndex, audioIndex + 1)
  const courses = getRows('course').slice(firstCourseIndex)
  // The audio lesson takes up one place of `count`: one symptom gives just the audio, three give
  // the audio and two courses. Fewer are returned if the category runs out.
  return [...audioLessons, ...courses].slice(0, count)
}

// Suggested medical exams

type ExamText = [name: string, typeName: string, significance: string]
const BASIC_EXAMS: ExamText[] = [
  ['一般检查', '体格', '测量身高、体重和血压，了解基本状况'],
  ['血常规', '检验', '了解有无贫血和感染'],
  ['心电图', '功能', '了解心率和心律'],
]
const EXAMS: Record<Direction, ExamText> = {
  毒素: ['肝肾功能', '检验', '了解肝脏和肾脏的代谢情况'],
  营养: ['铁蛋白与维生素', '检验', '了解常见营养素是否充足'],
  循环: ['血脂四项', '检验', '评估心脑血管的风险'],
  体质: ['肺功能与体成分', '功能', '了解心肺耐力和肌肉量'],
  内分泌: ['甲状腺功能', '检验', '了解激素水平是否平稳'],
  免疫: ['过敏原筛查', '检验', '寻找反复不适的诱因'],
}
const FOLLOW_UP_EXAM: ExamText = ['既往病症复查', '专科', '跟踪已有病症的变化']

/**
 * An exam is important if the person has two or more symptoms of its direction, or a disease. One symptom makes it optional.
 */
export function getExamPlan(check: Check): Complete<ExamPlan> {
  const { diseases } = getAnswers(check)
  const exams = DIRECTIONS.map((direction, index) => {
    const symptoms = getSymptomsOf(check, direction)
    // Ids must be unique across the three lists: basic exams count from 1, those of directions
    // from 11, and the follow-up has 21.
    return { symptomCount: symptoms.length, exam: createExam(11 + index, EXAMS[direction], symptoms) }
  })
  // Exams of directions without symptoms end up in neither list.
  const importantExams = exams.filter(({ symptomCount }) => symptomCount > 1).map(({ exam }) => exam)
  const optionalExams = exams.filter(({ symptomCount }) => symptomCount === 1).map(({ exam }) => exam)
  // One disease is enough here, unlike the two symptoms needed above. All diseases share this one
  // exam, as its reasons.
  if (diseases.length) importantExams.push(createExam(21, FOLLOW_UP_EXAM, diseases))
  return {
    emphasisList: importantExams,
    basicsList: BASIC_EXAMS.map((text, index) => createExam(1 + index, text)),
    supplementList: optionalExams,
  }
}

/**
 * Basic exams pass no `reasons`, so their list of reasons is empty.
 */
const createExam = (
  id: number,
  [name, typeName, significance]: ExamText,
  reasons: Item[] = [],
): Complete<ExamSuggestion> => ({ id, name, typeName, significance, reasonsForSuggestion: getNames(reasons) })
