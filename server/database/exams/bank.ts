/*
 * Expands short seed tuples into questions with option ids, and keeps them in one table together
 * with the answers that users give in practice. The seeds are expanded once, when the module
 * loads, and the table starts with that shared list. Changing the bank replaces the list and drops
 * the answers in the same step, while grading and the conversion for the app work on single
 * questions and don't touch the table.
 */
import { QUESTION_TYPE, type CertExamQuestion, type ExamOption } from '../../../src/apis/records/exams'
import type { Complete } from '../../core/endpoints'
import { defineTable, type Database } from '../../core/database'

/** The questions for practice and for the papers. */

export interface Question {
  id: number
  type: number
  name: string
  options: ExamOption[]
  /**
   * The same objects as in `options`, picked by their letters.
   */
  rightOptions: ExamOption[]
}

/** Without options, the user has to decide whether the sentence is true (A) or false (B). */
const SEEDS: Array<[name: string, rightLetters: string, labels?: string]> = [
  ['3至5岁的孩子，每天（含午睡）建议睡多久？', 'B', '7至8小时|10至13小时|14至17小时|越久越好'],
  ['下列哪些做法有助于孩子入睡？', 'ABD', '固定上床时间|睡前调暗灯光|睡前看动画片|睡前读一个故事'],
  ['果汁可以完全代替新鲜水果。', 'B'],
  ['纯母乳喂养的婴儿，一般从什么时候开始添加辅食？', 'C', '满2个月|满3个月|满6个月|满12个月'],
  ['下列哪些食物富含钙？', 'AC', '牛奶|白米饭|豆腐|西瓜'],
  ['每天两小时的户外活动有助于预防近视。', 'A'],
  ['孩子大哭时，家长首先应该怎么做？', 'A', '接纳情绪，陪在身边|马上讲道理|转身离开|答应所有要求'],
  ['读写姿势的“三个一”指的是什么？', 'ABC', '眼离书本一尺|胸离桌沿一拳|手离笔尖一寸|一次写一小时'],
  ['乳牙迟早要换，龋坏了不用治疗。', 'B'],
  ['用流动水和肥皂洗手，至少要搓洗多久？', 'C', '5秒|10秒|20秒|5分钟'],
  ['下列哪些属于积极倾听？', 'BCD', '边看手机边回应|看着孩子的眼睛|复述孩子的意思|说出孩子的感受'],
  ['1岁以内的婴儿不应吃蜂蜜。', 'A'],
  ['孩子被热水烫伤，第一步应该做什么？', 'B', '涂牙膏|用流动的凉水冲洗|挑破水疱|抹酱油'],
  ['哪些食物容易让3岁以下的孩子噎住？', 'ABD', '整粒坚果|果冻|南瓜泥|整颗葡萄'],
  ['孩子发烧时，应该多盖被子捂汗。', 'B'],
  ['成年人每天的食盐摄入量不宜超过多少？', 'A', '5克|10克|15克|20克'],
  ['下列哪些做法有助于改善挑食？', 'AC', '让孩子参与备餐|追着喂饭|少量多次尝试新食物|用零食作奖励'],
  ['表扬孩子具体的努力，比笼统地夸聪明更有帮助。', 'A'],
  ['学龄儿童每天应累计进行多久的中高强度活动？', 'D', '10分钟|20分钟|30分钟|至少60分钟'],
  ['一个好的习惯目标有哪些特点？', 'ABC', '具体|容易开始|可以记录|越多越好'],
  ['孩子流鼻血时，应该让他把头向后仰。', 'B'],
  ['孩子日常最好的饮品是什么？', 'C', '碳酸饮料|奶茶|白开水|乳酸菌饮料'],
  ['下列哪些食物是铁的良好来源？', 'AB', '瘦牛肉|动物肝脏|黄瓜|苹果'],
  ['幼儿乘坐汽车应使用儿童安全座椅。', 'A'],
  ['下列哪一句属于“我信息”的表达？', 'D', '你怎么总是这样|再不收拾就扔掉|看看别人家的孩子|玩具在地上，我担心有人绊倒'],
  ['开家庭会议时，哪些做法是合适的？', 'ACD', '轮流发言|由家长一人决定|从互相感谢开始|一起想办法'],
  ['普通感冒都需要服用抗生素。', 'B'],
  ['孩子应该从什么时候开始刷牙？', 'A', '第一颗乳牙萌出后|满3岁|上小学后|换牙以后'],
  ['哪些做法可以减少孩子的屏幕时间？', 'ABD', '吃饭时不看屏幕|卧室不放电子设备|哭闹时给手机|家长以身作则'],
  ['每个孩子的发育节奏不同，应结合生长曲线持续观察。', 'A'],
]

const FIRST_QUESTION_ID = 501
/**
 * Letters stand for positions in `labels`. The first seed gets the id 501 and the options 5010 to
 * 5013, and its letter B makes 5011 the right one.
 */
const questions = SEEDS.map(([name, rightLetters, labels = '正确|错误'], index): Question => {
  const id = FIRST_QUESTION_ID + index
  // Ten ids are available per question, so an eleventh option would get the id of the next
  // question's first one.
  const options = labels.split('|').map((label, optionIndex) => ({ id: id * 10 + optionIndex, label }))
  // Only four letters exist, so a fifth option could never be right.
  const rightOptions = options.filter((_, optionIndex) => rightLetters.includes('ABCD'[optionIndex]))
  // `getType` needs the original seed, because `labels` already has its default here and no longer
  // shows that a question is true or false.
  return { id, type: getType(SEEDS[index]), name, options, rightOptions }
})

function getType([, rightLetters, labels]: (typeof SEEDS)[number]) {
  if (!labels) return QUESTION_TYPE.TRUE_FALSE
  return rightLetters.length > 1 ? QUESTION_TYPE.MULTIPLE : QUESTION_TYPE.SINGLE
}

/** `answers` contains the latest answers in practice, by user id and question id. */
export const bank = defineTable(() => ({ id: 1, questions, answers: new Map<number, Map<number, ExamOption[]>>() }))

/** Replaces the questions, as the platform's staff may do at any time. All users start their practice again. */
export function changeBank(db: Database) {
  const current = bank(db)
  current.id++
  // `toReversed` makes a copy. Reversing in place would also change the shared `questions`, from
  // which the table starts.
  current.questions = current.questions.toReversed()
  // The questions keep their ids, so old answers would still be found if they stayed here.
  current.answers.clear()
}

/**
 * Compares sets of ids, so order and duplicates don't matter. If 5020, 5021 and 5023 are right,
 * choosing only the first two fails on the size, and choosing a wrong option as well does too.
 */
export function isRight({ rightOptions }: Question, chosenOptions: ExamOption[]) {
  const chosenIds = new Set(chosenOptions.map(({ id }) => Number(id)))
  return chosenIds.size === rightOptions.length && rightOptions.every(({ id }) => chosenIds.has(Number(id)))
}

/** The question as the app receives it. */
export const toQuestionRow = ({ id, type, name, options, rightOptions }: Question): Complete<CertExamQuestion> => ({
  id,
  type,
  questionName: name,
  options: JSON.stringify(options),
  answers: JSON.stringify(rightOptions),
  userAnswers: undefined,
})
