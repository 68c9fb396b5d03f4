/** The medical exams that the result of a health self-check suggests. */

import type { ExamPlan, ExamSuggestion } from '../../src/apis/records/selfCheckResults'
import type { Complete } from '../core/endpoints'
import type { Check } from '../database/selfCheck/checks'
import { DIRECTIONS, type Direction, type Item } from '../database/selfCheck/items'
import { getAnswers, getNames } from './answers'
import { getSymptomsOfDirection } from './directions'

type Exam = Omit<Complete<ExamSuggestion>, 'reasonsForSuggestion'>

const BASIC_EXAMS: Exam[] = [
  { id: 1, name: '一般检查', typeName: '体格', significance: '测量身高、体重和血压，了解基本状况' },
  { id: 2, name: '血常规', typeName: '检验', significance: '了解有无贫血和感染' },
  { id: 3, name: '心电图', typeName: '功能', significance: '了解心率和心律' },
]

/** A direction is an area of health in which the person should improve. */
const EXAMS_BY_DIRECTION: Record<Direction, Exam> = {
  毒素: { id: 11, name: '肝肾功能', typeName: '检验', significance: '了解肝脏和肾脏的代谢情况' },
  营养: { id: 12, name: '铁蛋白与维生素', typeName: '检验', significance: '了解常见营养素是否充足' },
  循环: { id: 13, name: '血脂四项', typeName: '检验', significance: '评估心脑血管的风险' },
  体质: { id: 14, name: '肺功能与体成分', typeName: '功能', significance: '了解心肺耐力和肌肉量' },
  内分泌: { id: 15, name: '甲状腺功能', typeName: '检验', significance: '了解激素水平是否平稳' },
  免疫: { id: 16, name: '过敏原筛查', typeName: '检验', significance: '寻找反复不适的诱因' },
}

/** For everybody who has had a disease. Even with a single disease, this exam is important. */
const FOLLOW_UP_EXAM: Exam = { id: 21, name: '既往病症复查', typeName: '专科', significance: '跟踪已有病症的变化' }

/** With at least this many symptoms of a direction, its exam is important. With fewer, it is optional. */
const MIN_SYMPTOMS_FOR_IMPORTANT_EXAM = 2

export function getExamPlan(check: Check): Complete<ExamPlan> {
  const { importantExams, optionalExams } = getDirectionExams(check)
  const { diseases } = getAnswers(check)
  const followUpExams = diseases.length ? [toExamSuggestion(FOLLOW_UP_EXAM, diseases)] : []
  return {
    emphasisList: [...importantExams, ...followUpExams],
    // Everybody should take the basic exams, so they need no reasons.
    basicsList: BASIC_EXAMS.map((exam) => toExamSuggestion(exam, [])),
    supplementList: optionalExams,
  }
}

/** Returns an exam for each direction in which the person has symptoms. */
function getDirectionExams(check: Check) {
  const importantExams: Complete<ExamSuggestion>[] = []
  const optionalExams: Complete<ExamSuggestion>[] = []
  for (const direction of DIRECTIONS) {
    const symptoms = getSymptomsOfDirection(check, direction)
    if (!symptoms.length) continue
    const suggestion = toExamSuggestion(EXAMS_BY_DIRECTION[direction], symptoms)
    if (symptoms.length >= MIN_SYMPTOMS_FOR_IMPORTANT_EXAM) importantExams.push(suggestion)
    else optionalExams.push(suggestion)
  }
  return { importantExams, optionalExams }
}

/** Returns an exam with the reasons for it: the symptoms or diseases that make it necessary. */
const toExamSuggestion = (exam: Exam, reasons: Item[]) => ({ ...exam, reasonsForSuggestion: getNames(reasons) })
