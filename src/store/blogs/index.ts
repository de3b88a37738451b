import type { Action } from '@/core/appStore';
import { AccountStore } from '@/core/storage';
import { defineModule, type Mutations } from '../kit';
import type { NewsItem, NewsList, NewsOptions } from './records';
import { sagas } from './workers';

export type { NewsItem } from './records';

type Banner = NewsItem | Record<string, never>;

type State = {
  loading: boolean;
  blogs: NewsList;
  /** The critical item that the frame of every screen shows; empty when there is none. */
  urgentInfo: Banner;
  /** The one that was shown last, as the device kept it. */
  previousUrgentInfo: Banner;
  isUrgentInfoClosed: boolean;
};

const state: State = {
  loading: false,
  blogs: { items: [], meta: null },
  urgentInfo: {},
  previousUrgentInfo: {},
  isUrgentInfoClosed: false,
};

const actions = {
  getBlogs: (payload?: NewsOptions): Action => ({ type: 'BLOG_GET_BLOGS', payload }),
  getBlog: (payload: { id?: number | string }): Action => ({ type: 'BLOG_GET_BLOG', payload }),
  getUrgentInfo: (): Action => ({ type: 'BLOG_GET_URGENT_INFO' }),
  setIsUrgentInfoClosed: (payload: boolean): Action => ({
    type: 'BLOG_SET_IS_URGENT_INFO_CLOSED',
    payload,
  }),
};

// What the user saw and closed is also kept on the device, for the next start.
const mutations: Mutations<State> = {
  BLOG_SET_LOADING: (blogs, { payload }) => {
    blogs.loading = payload;
  },
  BLOG_SET_BLOGS: (blogs, { payload }) => {
    blogs.blogs = payload;
  },
  BLOG_SET_URGENT_INFO: (blogs, { payload }) => {
    blogs.urgentInfo = payload;
    AccountStore.setPreviousUrgentInfo(JSON.stringify(payload));
  },
  BLOG_SET_PREVIOUS_URGENT_INFO: (blogs, { payload }) => {
    blogs.previousUrgentInfo = payload;
  },
  BLOG_SET_IS_URGENT_INFO_CLOSED: (blogs, { payload }) => {
    blogs.isUrgentInfoClosed = payload;
    AccountStore.setIsUrgentInfoClosed(payload);
  },
  BLOG_RESET: (blogs) => {
    Object.assign(blogs, state);
  },
};

export const module = defineModule({ name: 'blogs', state, actions, mutations, sagas });
