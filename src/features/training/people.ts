import { SOURCE, type TrainingOrderPerson } from '@/apis/records/training'

export const headingOf = ({ sourceValue }: TrainingOrderPerson) =>
  sourceValue === SOURCE.COMPANION ? '同行人信息' : '购票人信息'
