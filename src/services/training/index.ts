export { finishTrainingPayment, getTicketQueryType, storeTicketOrder } from './payment'
export { projectOf, trainingProjects, type ProjectKey } from './projects'
