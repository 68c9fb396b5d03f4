import { PERSON_ROLE, type TrainingOrderPerson } from '@/apis/records/trainingOrders'

/** The heading above the details of one of the people in an order. */
export const getPersonTitle = ({ sourceValue }: TrainingOrderPerson) =>
  sourceValue === PERSON_ROLE.COMPANION ? '同行人信息' : '购票人信息'
