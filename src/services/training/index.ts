export { finishTrainingPayment, getTicketQueryType, storeTicketOrder } from './payment'
export { getTrainingProject, trainingProjects, type ProjectKey } from './projects'
