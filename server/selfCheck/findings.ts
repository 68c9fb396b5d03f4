import type { CheckCategoryCount, CheckReason, ExamPlan, ExamSuggestion } from '@/apis/records/selfCheck'
import type { Check } from '../world/selfCheck/checks'
import { formOf } from '../world/selfCheck/forms'
import { DIRECTIONS, itemsOf, type Direction, type Item, type Symptom } from '../world/selfCheck/items'
import type { Said } from '../core/family'
import type { World } from '../core/world'
import { offered, readsOf } from '../world/lessons/content'

/** What follows from a check's answers. */

interface Answers {
  symptoms: Symptom[]
  good: Item[]
  bad: Item[]
  diseases: Item[]
}

export function answersOf(check?: Check): Answers {
  const form = formOf(check?.formId)
  const among = <T extends Item>(items: T[], ids: number[] = []) => items.filter(({ id }) => ids.includes(id))
  return {
    symptoms: among(itemsOf(form.symptoms), check?.itemIds),
    good: among(itemsOf(form.good), check?.habitIds),
    bad: among(itemsOf(form.bad), check?.habitIds),
    diseases: among(itemsOf(form.diseases), check?.diseaseIds),
  }
}

export const namesOf = (items: Item[]) => items.map(({ name }) => name)

export const bmiOf = ({ weight, height }: Check) => Math.round((weight / (height / 100) ** 2) * 10) / 10

export const changes = <T extends Item>(now: T[], before: T[]) => ({
  added: now.filter((item) => !before.includes(item)),
  stayed: now.filter((item) => before.includes(item)),
  gone: before.filter((item) => !now.includes(item)),
})

export function symptomCounts(check: Check, earlier?: Check) {
  const [now, before] = [answersOf(check).symptoms, answersOf(earlier).symptoms]
  const { added, stayed, gone } = changes(now, before)
  return { th: now.length, bf: before.length, add: added.length, still: stayed.length, del: gone.length }
}

export function categoryCount(now: Array<Item | Symptom>, before: Array<Item | Symptom>): Said<CheckCategoryCount> {
  const { added, stayed, gone } = changes(now, before)
  const row = (item: Item | Symptom) => ({
    id: item.id,
    itemName: item.name,
    describes: 'notes' in item ? item.notes.map((note) => note.split('，')) : [],
  })
  return {
    thisCount: now.length,
    beforeCount: before.length,
    addCount: added.length,
    willCount: stayed.length,
    finishCount: gone.length,
    addList: added.map(row),
    willList: stayed.map(row),
    finishList: gone.map(row),
  }
}

const symptomsIn = (check: Check, direction: Direction) =>
  answersOf(check).symptoms.filter((symptom) => symptom.direction === direction)

/** For each direction, the part of the form's symptoms that the check names, in percent. */
export function directionsOf(check: Check) {
  const asked = itemsOf(formOf(check.formId).symptoms)
  return DIRECTIONS.map((name, i) => {
    const chosen = symptomsIn(check, name).length
    const all = asked.filter(({ direction }) => direction === name).length
    return { name, parentId: i + 1, chosen, value: chosen && Math.round((chosen / all) * 100) }
  })
}

const COURSE_TYPE = { audio: 1, course: 2 } as const
/** The lessons' category that helps in each direction. */
const HELPS: Record<Direction, number> = { 毒素: 2, 营养: 2, 循环: 5, 体质: 5, 内分泌: 1, 免疫: 6 }
const HABITS = { name: '生活习惯', parentId: 7, category: 4 }

/** One lesson for each finding; `skip` keeps two directions of one category apart. */
function lessons(world: World, category: number, count: number, skip = 0) {
  const [audios, courses] = (['audio', 'course'] as const).map((kind) =>
    offered(kind)
      .filter((piece) => piece.category === category)
      .map((piece) => ({
        courseId: piece.id,
        courseType: COURSE_TYPE[kind],
        courseName: piece.title,
        image: piece.cover,
        number: readsOf(world, piece),
      })),
  )
  return [...audios.slice(skip, skip + 1), ...courses.slice(skip * 3)].slice(0, count)
}

export const reasonsOf = (world: World, check: Check): Said<CheckReason>[] => [
  ...directionsOf(check).map(({ chosen, ...direction }, i) => ({
    ...direction,
    courseList: lessons(
      world,
      HELPS[direction.name],
      chosen,
      Number(HELPS[DIRECTIONS[i - 1]] === HELPS[direction.name]),
    ),
  })),
  {
    name: HABITS.name,
    parentId: HABITS.parentId,
    value: 0,
    courseList: lessons(world, HABITS.category, answersOf(check).bad.length && 3),
  },
]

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
const FOLLOW_UP: ExamText = ['既往病症复查', '专科', '跟踪已有病症的变化']

const exam = (id: number, [name, typeName, significance]: ExamText, because: Item[] = []): Said<ExamSuggestion> => ({
  id,
  name,
  typeName,
  significance,
  reasonsForSuggestion: namesOf(because),
})

/** Two symptoms of a direction, or a past illness, make an exam urgent; one symptom makes it worth a thought. */
export function examsOf(check: Check): Said<ExamPlan> {
  const { diseases } = answersOf(check)
  const called = (fits: (count: number) => boolean) =>
    DIRECTIONS.flatMap((direction, i) => {
      const because = symptomsIn(check, direction)
      return fits(because.length) ? [exam(11 + i, EXAMS[direction], because)] : []
    })
  return {
    emphasisList: [...called((count) => count > 1), ...(diseases.length ? [exam(21, FOLLOW_UP, diseases)] : [])],
    basicsList: BASIC_EXAMS.map((text, i) => exam(1 + i, text)),
    supplementList: called((count) => count === 1),
  }
}
