import { GetActivity_nameTable } from '../tables/index.ts';

const PRIVILEGE_CARDS = 1001;
export const getActivity = (type: number) => GetActivity_nameTable().Get_typeid(type)?.[0];
export const getActivityName = (type: number) => (type === PRIVILEGE_CARDS ? '特权礼包' : getActivity(type)?.Activity_name);
