import type { Action } from '@/core/appStore';
import { AccountStore } from '@/core/storage';
import { defineModule } from '../kit';

export type NewsItem = { id: number; title: string; critical_message?: string | null };

type State = {
  /** The critical item that the frame of every screen shows; empty when there is none. */
  urgentInfo: NewsItem | Record<string, never>;
  isUrgentInfoClosed: boolean;
};

const state: State = { urgentInfo: {}, isUrgentInfoClosed: false };

export const module = defineModule({
  name: 'blogs',
  state,
  actions: {
    getUrgentInfo: (): Action => ({ type: 'BLOG_GET_URGENT_INFO' }),
    setIsUrgentInfoClosed: (payload: boolean): Action => ({
      type: 'BLOG_SET_IS_URGENT_INFO_CLOSED',
      payload,
    }),
  },
  mutations: {
    BLOG_SET_URGENT_INFO: (blogs, { payload }) => {
      blogs.urgentInfo = payload;
      AccountStore.setPreviousUrgentInfo(JSON.stringify(payload));
    },
    BLOG_SET_IS_URGENT_INFO_CLOSED: (blogs, { payload }) => {
      blogs.isUrgentInfoClosed = payload;
      AccountStore.setIsUrgentInfoClosed(payload);
    },
    BLOG_RESET: (blogs) => {
      Object.assign(blogs, state);
    },
  },
  sagas: [],
});
