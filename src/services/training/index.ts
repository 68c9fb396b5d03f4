export {
  finishTrainingPayment,
  storeTrainingPayment as storeTrainingPayment,
  storeTicketOrder as storeTicketOrder,
  trainingQueryType as trainingQueryType,
  type TrainingPayment,
} from './payment'
export { projectOf, trainingProjects, type ProjectKey } from './projects'
