/** The questions of the enrollment profile, in groups. */

import type { ProfileKey } from '@/apis/records/programme'

export interface ProfileFieldSpec {
  key: ProfileKey
  label: string
  placeholder: string
  required?: boolean
  maxLength?: number
  /** Set if the value has to be a whole number. Both limits are part of the range, and the input shows the unit. */
  integerRange?: { unit: string; min: number; max: number }
  /** Makes the input a text area of this height. Without it, the input has a single line. */
  multiline?: 'short' | 'long'
  hint?: string
}
interface ProfileGroup {
  id: string
  title: string
  description?: string
  optional?: boolean
  fields: ProfileFieldSpec[]
}

const REQUIRED_SHORT_TEXT = { required: true, maxLength: 100 } satisfies Partial<ProfileFieldSpec>
const REQUIRED_LONG_TEXT = {
  required: true,
  maxLength: 2000,
  multiline: 'long',
} as const satisfies Partial<ProfileFieldSpec>

export const profileGroups: ProfileGroup[] = [
  {
    id: 'basic',
    title: '基本情况',
    description: '先介绍一下你和你的家庭。',
    fields: [
      { key: 'name', label: '姓名', placeholder: '请输入姓名', ...REQUIRED_SHORT_TEXT },
      { key: 'teacher', label: '推荐老师', placeholder: '请输入推荐老师姓名', ...REQUIRED_SHORT_TEXT },
      { key: 'occupation', label: '职业', placeholder: '请输入职业', ...REQUIRED_SHORT_TEXT },
      {
        key: 'age',
        label: '年龄',
        placeholder: '请输入年龄',
        required: true,
        integerRange: { unit: '岁', min: 1, max: 120 },
      },
      {
        key: 'family',
        label: '家庭情况',
        placeholder: '例如：一家三口',
        required: true,
        maxLength: 500,
        multiline: 'short',
      },
    ],
  },
  {
    id: 'history',
    title: '学习经历',
    description: '记录你与家庭教育课程的相遇。',
    fields: [
      {
        key: 'firstSession',
        label: '第几届来学习',
        placeholder: '例如：21届新学员',
        hint: '第一次来学习，可填写“21届新学员”。',
        ...REQUIRED_SHORT_TEXT,
      },
      {
        key: 'repeatCount',
        label: '复训几次',
        placeholder: '例如：1次、2次',
        required: true,
        integerRange: { unit: '次', min: 0, max: 100 },
      },
    ],
  },
  {
    id: 'expectations',
    title: '本届学习期待',
    description: '带着具体的问题来，让成长更有方向。',
    fields: [
      {
        key: 'problem',
        label: '本届学习你最想解决的问题',
        placeholder: '写下目前最困扰你、最希望在本届学习中解决的问题。',
        ...REQUIRED_LONG_TEXT,
      },
      {
        key: 'expectation',
        label: '希望达到什么效果',
        placeholder: '学完这一届，你希望自己或家庭发生哪些变化？',
        ...REQUIRED_LONG_TEXT,
      },
    ],
  },
  {
    id: 'child',
    title: '董事长', // "Chairman" is what the programme calls the child. The page explains this to the parents.
    optional: true,
    fields: [
      { key: 'childName', label: '孩子姓名', placeholder: '请输入孩子姓名', maxLength: 100 },
      { key: 'childAge', label: '孩子年龄', placeholder: '请输入年龄', integerRange: { unit: '岁', min: 0, max: 120 } },
      { key: 'childGrade', label: '孩子年级', placeholder: '请输入孩子所在年级', maxLength: 100 },
    ],
  },
]
