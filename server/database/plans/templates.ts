/** The mock server's templates, from which users make their plans. */

import { EYE_FORM_ID, MAIN_FORM_ID, MOTHERS_FORM_ID } from '../selfCheck/forms'

export interface Template {
  id: number
  name: string
  picture: string
  /** Such as `sleep`. The mock server draws the pictures of the template and of its check-ins by this topic. */
  topic: string
  /** A paragraph and a list, in the notation of `toHtml`, which ignores the line break at the start. */
  introduction: string
  /** The texts of the check-ins in the seed data. `''` stands for a check-in without a text. */
  checkInTexts: string[]
}

interface TemplateSeed extends Pick<Template, 'name' | 'topic' | 'introduction'> {
  /** Selects one of the drawings for the topic. */
  pictureNumber: number
  checkInTexts?: string[]
}

/** The position of a template determines its id, starting at 1. So new templates have to be added at the end. */
const SEEDS: TemplateSeed[] = [
  {
    name: '早睡早起',
    topic: 'sleep',
    pictureNumber: 1,
    introduction: `
固定的入睡和起床时间，比睡多久更重要。
- 睡前一小时调暗灯光，收起屏幕
- 周末起床也不晚于平时一小时`,
  },
  {
    name: '早晚刷牙',
    topic: 'teeth',
    pictureNumber: 1,
    introduction: `
每次两分钟，每个牙面都照顾到。
- 三岁以上用豌豆大小的含氟牙膏
- 七岁前，请大人再帮着刷一遍`,
    checkInTexts: ['沙漏走完才放下牙刷。', '今天自己挤的牙膏，不多不少。', ''],
  },
  {
    name: '每天跳绳',
    topic: 'sport',
    pictureNumber: 3,
    introduction: `
跳绳不挑场地，对骨骼和心肺都有好处。
- 先热身三分钟，300个分三组完成
- 前脚掌落地，饭后一小时再跳`,
    checkInTexts: [
      '三组跳完，一身汗，很痛快。',
      '今天连续跳了50个没断！',
      '下雨了，在楼道里完成的。',
      '',
      '和爸爸比赛，赢了两个。',
    ],
  },
  {
    name: '每天八杯水',
    topic: 'water',
    pictureNumber: 3,
    introduction: `
少量多次，别等渴了才喝。
- 起床后先喝一杯温水
- 白开水最好，甜饮料不算`,
  },
  {
    name: '睡前阅读',
    topic: 'reading',
    pictureNumber: 3,
    introduction: `
每天二十分钟，安静地一起读。
- 书让孩子自己挑
- 读完不考问，聊聊最喜欢哪一页`,
  },
  {
    name: '餐餐有蔬菜',
    topic: 'vegetable',
    pictureNumber: 3,
    introduction: `
每天300克蔬菜，深色的占一半。
- 一种菜可以试上十次
- 请孩子一起洗菜、摆盘`,
  },
  {
    name: '户外两小时',
    topic: 'nature',
    pictureNumber: 1,
    introduction: `
自然光是保护视力最简单的办法。
- 上下学路上的时间也算
- 阴天同样有效`,
  },
  {
    name: '夸夸孩子',
    topic: 'talk',
    pictureNumber: 3,
    introduction: `
每天说出一件孩子做得好的小事。
- 夸具体的做法，不夸聪明
- 看着孩子的眼睛说`,
  },
  {
    name: '放下手机',
    topic: 'phone',
    pictureNumber: 3,
    introduction: `
每天留一小时，全家都不看屏幕。
- 给手机找一个固定的“家”
- 大人先做到`,
  },
  {
    name: '一杯牛奶',
    topic: 'milk',
    pictureNumber: 3,
    introduction: `
每天300毫升奶，给骨骼存够钙。
- 喝奶不舒服，可以换成酸奶
- 含乳饮料不是奶`,
  },
  {
    name: '记录心情',
    topic: 'emotion',
    pictureNumber: 3,
    introduction: `
用一句话写下今天的心情。
- 心情没有对错
- 和孩子轮流说一说`,
  },
  {
    name: '端正坐姿',
    topic: 'posture',
    pictureNumber: 3,
    introduction: `
眼离书一尺，胸离桌一拳，手离笔尖一寸。
- 双脚踩实地面
- 每半小时起来走一走`,
  },
]

export const templates: Template[] = SEEDS.map(({ pictureNumber, checkInTexts = [''], ...seed }, index) => ({
  ...seed,
  id: index + 1,
  picture: `/static/square/${seed.topic}-${pictureNumber}.png`,
  checkInTexts,
}))

/** Finds a template by its id, which is a text or missing if it comes from a request. */
export const findTemplate = (id: number | string | undefined) =>
  templates.find((template) => template.id === Number(id))

/** The names of the templates that are recommended after a self-check, by the id of the form for the self-check. */
const RECOMMENDED_TEMPLATES: Record<number, string[]> = {
  [MAIN_FORM_ID]: ['餐餐有蔬菜', '每天八杯水', '放下手机'],
  [EYE_FORM_ID]: ['户外两小时', '一杯牛奶', '睡前阅读'],
  [MOTHERS_FORM_ID]: ['记录心情', '早睡早起', '端正坐姿'],
}

/**
 * Returns the templates that are recommended after a self-check. Forms without recommendations of their own have those
 * of the main form.
 */
export function getRecommendedTemplates(formId: number): Template[] {
  const names = RECOMMENDED_TEMPLATES[formId] ?? RECOMMENDED_TEMPLATES[MAIN_FORM_ID]
  return names.map(getTemplateByName)
}

function getTemplateByName(name: string): Template {
  const template = templates.find((candidate) => candidate.name === name)
  if (!template) throw new Error(`There is no template "${name}".`)
  return template
}
