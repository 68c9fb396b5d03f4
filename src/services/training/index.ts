export { finishTrainingPayment, getTicketQueryType, prepareTicketPayment } from './payment'
export { getTrainingProject, trainingProjects, type ProjectKey } from './projects'
