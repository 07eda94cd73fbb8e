/** The reports that a test's summary offers. */
export const TEST_SUMMARY = {
  summary_data: [
    { id: "score_card", title: "Score Card", icon: "medal" },
    { id: "comparison_chart", title: "Comparison Chart", icon: "users-three" },
    { id: "test_s_accuracy", title: "Accuracy", icon: "chart-pie-slice" },
    { id: "test_time_management", title: "Time Management", icon: "timer" },
    { id: "test_question_list", title: "Question List", icon: "list-bullets" },
    { id: "topicwise_report", title: "Topic Wise Report", icon: "lightbulb" },
    { id: "levelwise_report", title: "Level Wise Report", icon: "barbell" },
  ],
};
