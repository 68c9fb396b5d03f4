/** The two trainings that users sign up for on the same kinds of pages. `typeId` is the `trainType` of their tickets. */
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

/** The training that a ticket belongs to, by its `trainType`. All kinds but one share their pages. */
export const getTrainingProject = (trainType: number | string): TrainingProject =>
  trainingProjects[Number(trainType) === trainingProjects.ai.typeId ? 'ai' : 'deveruvo']
