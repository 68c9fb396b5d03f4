export {
  finishTrainingPayment,
  keepTrainingPayment,
  prepareTrainingPayment,
  trainingBusinessType,
  type TrainingPayment,
} from './payment'
export { projectOf, trainingProjects, type ProjectKey } from './projects'
