/** Disclaimers, which say that a result is not medical advice. */

export const ADVICE_NOTE = '该建议仅供参考，请勿根据结果擅自治理，如需获取治疗方案和用药指导请向专业医生咨询'
export const SUMMARY_NOTE = '说明：该总结仅供参考，不具备医学效力。'
