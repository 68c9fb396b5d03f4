/**
 * Trainings come in two projects, the offline training camps (`deveruvo`) and the courses on short videos with AI. Both
 * have the same kinds of pages, but at different routes. `typeId` is the `trainType` of the project's tickets.
 */
export const trainingProjects = {
  deveruvo: {
    typeId: 3,
    title: '线下实训营',
    list: '/pages/profile/trainingCampList/TrainingCampList',
    detail: '/pages/profile/landingTraining/LandingTraining',
    signup: '/pages/profile/addPeers/AddPeers',
    lodging: '/pages/profile/accMealOrder/AccMealOrder',
    lodgingDetail: '/pages/profile/accMealOrder/AccMealOrderDetail',
  },
  ai: {
    typeId: 7,
    title: 'AI短视频',
    list: '/pages/profile/aiShortVideoList/AIShortVideoList',
    detail: '/pages/profile/aiShortVideo/Detail',
    signup: '/pages/profile/aiShortVideo/SignUp',
    lodging: '/pages/profile/aiShortVideo/AccMealOrder',
    lodgingDetail: '/pages/profile/aiShortVideo/AccMealOrderDetail',
  },
} as const

export type ProjectKey = keyof typeof trainingProjects
type TrainingProject = (typeof trainingProjects)[ProjectKey]

/**
 * Returns the project to which a ticket with this `trainType` belongs. All types but that of the AI courses use the
 * pages of the camps.
 */
export const getTrainingProject = (trainType: number | string): TrainingProject =>
  trainingProjects[Number(trainType) === trainingProjects.ai.typeId ? 'ai' : 'deveruvo']
