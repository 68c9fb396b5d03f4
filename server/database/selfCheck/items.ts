/**
 * Everything that users can select in the forms of self-checks: symptoms, habits and diseases.
 *
 * Add new items at the end of their group, because the position of an item determines its id: the first items of group 3
 * are 301 and 302. The tests refer to these ids.
 */

import { SELF_CHECK_SEX } from '../../../src/apis/records/selfCheck'
import type { CodeOf } from '../../../src/utils/codes'

/**
 * A direction (调理方向) is an area of health in which a person can improve: detoxification, nutrition, circulation,
 * constitution, hormones and the immune system.
 */
export const DIRECTIONS = ['毒素', '营养', '循环', '体质', '内分泌', '免疫'] as const
export type Direction = (typeof DIRECTIONS)[number]

export interface Item {
  id: number
  name: string
}

export interface Symptom extends Item {
  /** The direction in which a person with this symptom should improve. */
  direction: Direction
  /**
   * Why a person may have the symptom, and what helps. Some endpoints send each of these texts as a list of phrases,
   * and split it at the Chinese comma `，`.
   */
  explanations: [cause: string, advice: string]
  /** If this is set, only people of this sex are asked for the symptom. */
  sex?: CodeOf<typeof SELF_CHECK_SEX>
}

export interface ItemGroup<T = Item> {
  id: number
  name: string
  items: T[]
}

const toItemId = (groupId: number, index: number) => groupId * 100 + index + 1

const createGroup = (id: number, name: string, itemNames: string[]): ItemGroup => ({
  id,
  name,
  items: itemNames.map((itemName, index) => ({ id: toItemId(id, index), name: itemName })),
})

/** A symptom in the lists below. If there is a `sex`, only people of this sex are asked for it. */
type SymptomRow = [name: string, direction: Direction, cause: string, advice: string, sex?: number]

const createSymptomGroup = (id: number, name: string, rows: SymptomRow[]): ItemGroup<Symptom> => ({
  id,
  name,
  items: rows.map(([symptomName, direction, cause, advice, sex], index) => ({
    id: toItemId(id, index),
    name: symptomName,
    direction,
    explanations: [cause, advice],
    sex,
  })),
})

/** Each row contains the name, the direction, the cause, the advice and, for some symptoms, the sex. */
export const SYMPTOMS = {
  sleep: createSymptomGroup(1, '睡眠与精神', [
    ['入睡困难', '内分泌', '睡前看屏幕，思虑较多', '固定起床时间，睡前一小时调暗灯光'],
    ['夜里易醒', '内分泌', '压力较大，晚间饮茶或咖啡', '午后不喝提神饮料'],
    ['白天疲倦', '体质', '睡眠不足，活动太少', '午休二十分钟，多到户外走走'],
    ['容易烦躁', '内分泌', '休息不够，情绪积压', '每天留一点独处的时间'],
    ['记性变差', '循环', '长期熬夜，同时做的事太多', '先保证睡眠，一次只做一件事'],
  ]),
  head: createSymptomGroup(2, '头面与皮肤', [
    ['经常头晕', '循环', '起身太快，血压波动或贫血', '起身放慢，反复出现请就医'],
    ['掉发增多', '营养', '蛋白质或铁摄入不足', '每天吃够蛋奶、瘦肉和豆制品'],
    ['反复长痘', '毒素', '甜食油炸较多，作息不规律', '饮食清淡，温和清洁'],
    ['口腔溃疡', '免疫', '劳累，蔬果吃得少', '两周不愈合请就医'],
    ['皮肤瘙痒', '免疫', '皮肤干燥，接触过敏原', '洗澡水别太热，及时保湿'],
  ]),
  digestion: createSymptomGroup(3, '饮食与消化', [
    ['饭后腹胀', '营养', '吃得太快，吃得太饱', '细嚼慢咽，饭后散步'],
    ['便秘', '毒素', '饮水少，膳食纤维不足', '多吃全谷和蔬菜，定时如厕'],
    ['口气重', '毒素', '口腔清洁不够，消化不良', '使用牙线，晚餐少吃一点'],
    ['食欲不振', '营养', '三餐不定时，零食较多', '按时吃饭，增加活动'],
  ]),
  body: createSymptomGroup(4, '身体与四肢', [
    ['肩颈酸痛', '循环', '久坐低头，缺少拉伸', '每四十分钟起身活动'],
    ['手脚冰凉', '循环', '运动不足，保暖不够', '坚持快走，睡前温水泡脚'],
    ['容易感冒', '免疫', '休息不足，室内通风差', '勤洗手，常开窗'],
    ['稍动就喘', '体质', '心肺耐力下降', '循序渐进地运动，伴胸闷请就医'],
    ['经期不规律', '内分泌', '压力较大，体重变化快', '记录周期，持续三个月请就医', SELF_CHECK_SEX.FEMALE],
    ['夜尿增多', '体质', '睡前饮水多，前列腺的变化', '睡前两小时少喝水，持续请就医', SELF_CHECK_SEX.MALE],
  ]),
  eyes: createSymptomGroup(5, '眼睛的信号', [
    ['眯眼看远处', '体质', '可能是视力下降', '尽早做一次验光'],
    ['经常揉眼', '免疫', '眼睛疲劳，或是过敏', '洗净双手，用眼后远眺'],
    ['眼睛干涩', '营养', '盯屏幕时眨眼少', '每二十分钟休息二十秒'],
    ['看书后头痛', '循环', '距离太近，光线不合适', '保持一尺距离，同时开顶灯和台灯'],
  ]),
}

export const GOOD_HABITS = {
  meals: createGroup(11, '饮食', ['每天吃早餐', '餐餐有蔬菜', '每天吃水果', '喝够八杯水', '细嚼慢咽']),
  movement: createGroup(12, '运动', ['每天走六千步', '每周运动三次', '饭后散步', '经常晒太阳']),
  rest: createGroup(13, '作息与心情', ['十一点前睡觉', '午休片刻', '和家人聊天', '有自己的爱好']),
  /** Empty on purpose: the app has to hide such a group. */
  seasonalCare: createGroup(14, '季节养护', []),
}

export const BAD_HABITS = {
  meals: createGroup(21, '饮食', ['爱喝甜饮料', '常吃夜宵', '口味偏咸', '常点外卖', '经常饮酒']),
  dailyLife: createGroup(22, '起居', ['经常熬夜', '久坐不动', '睡前刷手机', '吸烟', '爱生闷气']),
  eyes: createGroup(23, '用眼', ['躺着看书', '关灯看屏幕', '写字趴得近', '很少去户外']),
}

export const DISEASES = {
  metabolism: createGroup(31, '心血管与代谢', ['高血压', '高血脂', '糖尿病', '贫血', '甲状腺结节']),
  digestion: createGroup(32, '消化系统', ['慢性胃炎', '脂肪肝', '胆结石']),
  others: createGroup(33, '其他', ['过敏性鼻炎', '哮喘', '颈椎病', '腰椎间盘突出']),
}

export const getItemsOfGroups = <T>(groups: ItemGroup<T>[]) => groups.flatMap(({ items }) => items)
